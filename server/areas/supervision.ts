/*
 * Sets up the areas for side stations and five further kinds of supervision records. All get the
 * archiving actions for their own table. Side stations also declare their fields and add a list of
 * the labels in use.
 */
import { lines } from '@/entities/codecs'
import { sideStation } from '@/entities/sideStation'
import { area } from '../area'
import { table } from '../rows'
import { archiving } from './archive'

const stations = table(sideStation.name)

const sideStations = area(stations, {
  fields: sideStation.fields,
  actions: {
    ...archiving(stations),
    /** The labels that the project has used so far. */
    'GET GetLabels': ({ scope }) => [...new Set(stations.all(scope).flatMap(({ Label }) => lines.read(Label)))]
  }
})

const others = ['ProjectParallelTesting', 'ProjectAcceptance', 'ProjectSampleTestimony', 'ProjectVisitsg', 'ProjectExitWitness']

/** What supervisors record on site. */
export const supervision = [sideStations, ...others.map(name => area(table(name), { actions: archiving(table(name)) }))]
