/*
 * Sets up the records of inspections and checks each one against its point before it is saved. The
 * links are read from the stored points that the hazards module shares, so the check follows their
 * state at that moment.
 */
import { number } from '@/entities/codecs'
import { inspection } from '@/entities/inspection'
import { area } from '../../area'
import { throwHttpError } from '../../httpError'
import { type Row, table } from '../../rows'
import { hazards, points } from './hazards'

interface Inspection extends Row {
  ProjectInspectionPoint_ID?: string | null
  ProjectHazardSource_ID?: string | null
}

/** Inspections of a point. They can only refer to hazards that are linked to it. */
export default area(table<Inspection>(inspection.name), {
  fields: { ...inspection.fields, InspectionType: number },
  relations: { ProjectInspectionPoint: points, ProjectHazardSource: hazards },
  beforeSave({ ProjectInspectionPoint_ID: at, ProjectHazardSource_ID: hazard }, { scope }) {
    // An empty or missing ID means an inspection without a point. An ID that isn't found in the
    // project stops the save.
    const point = at ? (points.find(at, scope) ?? throwHttpError('该巡检点不存在或已被删除')) : undefined
    // Without a point there are no links to match, so a hazard alone is refused as well.
    if (hazard && !point?.ProjectHazardSourceIDs?.includes(hazard)) throwHttpError('该巡检点没有关联此危险源')
    return undefined
  }
})
