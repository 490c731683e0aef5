/*
 * Describes the acceptance records of a project in one definition, from which defineRecordArea
 * derives the pages. The four requests go through crud, and the loaded records are tied to a
 * shared list. The form, the card in the list and the detail rows name the same record fields, so
 * a renamed field has to be changed in each of them, and in acceptanceSummary if it is used there.
 */
import { crud } from '@/api/crud'
import { addAcceptance, deleteAcceptance, editAcceptance, getAcceptanceList } from '@/api/siteSupervision'
import { type Acceptance, acceptance, acceptanceSummary } from '@/entities/acceptance'
import { photoField } from '@/forms/watermark/photos'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, line, moment, paragraph, pickUnits } from '@/shapes/area/fields'
import { states } from '@/shapes/area/states'
import { addedBy, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'

/** Entered to the minute; only the day is shown. */
const day = ({ AcceptanceDate }: Acceptance) => AcceptanceDate.slice(0, 10)

export const acceptances = defineRecordArea(acceptance, {
  name: '验收',
  api: crud(getAcceptanceList, addAcceptance, editAcceptance, deleteAcceptance),
  sharedList: defineSharedList('zj_project', 'SET_ACCEOTANCELIST', 'acceptanceList'),
  pages: { folder: '/pages/WorkSpace/ProjectAcceptance', form: 'AddAcceptance' },
  list: { card: [{ subject: ({ Name }) => Name || '--', gist: ['AcceptanceSite'], who: addedBy }] },
  // A function, because the photo field needs the project of the page, which is known only once
  // the page is open.
  form: ({ at }) => [
    line('Name', '工程名称'),
    line('AcceptanceSite', '验收部位'),
    paragraph('AcceptanceContent', '验收内容'),
    line('IsQualified', '是否合格'),
    pickUnits('ConstructionUnit', '施工单位'),
    pickUnits('SupervisingUnit', '监理单位'),
    moment('AcceptanceDate', '日期'),
    attachments,
    photoField(at.project)
  ],
  blocks: [
    {
      rows: [
        ['验收部位', 'AcceptanceSite'],
        ['是否合格', 'IsQualified'],
        ['施工单位', 'ConstructionUnit'],
        ['监理单位', 'SupervisingUnit'],
        ['日期', day],
        longField('验收内容', 'AcceptanceContent'),
        ...states
      ]
    }
  ],
  approval: {
    table: 'ProjectAcceptances',
    rows: acceptanceSummary
  },
  archive: true
})
