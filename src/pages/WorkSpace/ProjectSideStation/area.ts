/*
 * Describes side station supervision as a record area with a form, a list, a detail and an
 * approval. The project's labels are loaded before the form and become the options of its label
 * field. The three long texts have the same captions in the form and in the detail, which take
 * them from shared constants.
 */
import { crud } from '@/api/crud'
import { addSideStation, deleteSideStation, editSideStation, getLabels, getSideStationList } from '@/api/siteSupervision'
import { labels } from '@/entities/codecs'
import { sideStation, sideStationSummary } from '@/entities/sideStation'
import { photoField } from '@/forms/watermark/photos'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, line, moment, paragraph, pickPeople, pickUnits } from '@/shapes/area/fields'
import { states } from '@/shapes/area/states'
import { addedBy, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import SideStationCard from './parts/SideStationCard.vue'

/**
 * Names the key part or process itself, while the next caption is for how the work on it went.
 */
const work = '旁站的关键部位、关键工序'
const situation = '旁站的关键部位、关键工序施工情况'
/**
 * Like the two above, used by a form field and a detail row, so a change shows in both places.
 */
const problems = '旁站的问题及处理情况'

export const sideStations = defineRecordArea(sideStation, {
  name: '旁站',
  api: crud(getSideStationList, addSideStation, editSideStation, deleteSideStation),
  sharedList: defineSharedList('zj_project', 'SET_SIDESTATIONLIST', 'sideStationList'),
  pages: { folder: '/pages/WorkSpace/ProjectSideStation', form: 'AddSideStation' },
  list: { card: [{ subject: 'Name', part: SideStationCard, who: addedBy }] },
  // The labels are optional, so a failed request must not keep the form from opening: it counts as
  // an empty list, and the user sees no labels to choose from.
  load: async ({ project: projectID }) => labels.read(await getLabels({ projectID }, { quiet: true }).catch(() => [])),
  // `loaded` holds the converted labels. The codes of the fields must match the keys that the rows
  // in the blocks use.
  form: ({ at, loaded }) => [
    line('Name', '工程名称'),
    line('Code', '工程编号'),
    pickUnits('ConstructionUnit', '施工单位'),
    moment('StartTime', '开始时间'),
    moment('EndTime', '结束时间'),
    pickPeople('Supervisor', '监理人员'),
    {
      code: 'Label',
      label: '标签',
      el: 'selectMultiple',
      title: '标签',
      addLabel: true,
      list: loaded,
      placeholder: '请选择',
      required: false
    },
    paragraph('SiteOperation', work),
    paragraph('SiteOperationSituation', situation),
    paragraph('ProblemAndHandling', problems),
    attachments,
    photoField(at.project)
  ],
  // Comes after the spread, so it replaces any `SupervisorID` among the values, for new and edited
  // records alike. The people chosen in the form are in `Supervisor`.
  complete: values => ({ ...values, SupervisorID: '' }),
  blocks: [
    {
      rows: [
        ['工程编号', 'Code'],
        ['施工单位', 'ConstructionUnit'],
        ['开始时间', 'StartTime'],
        ['结束时间', 'EndTime'],
        ['监理人员', 'Supervisor'],
        longField(work, 'SiteOperation'),
        longField(situation, 'SiteOperationSituation'),
        longField(problems, 'ProblemAndHandling'),
        longField('标签', 'Label'),
        ...states
      ]
    }
  ],
  approval: {
    table: 'ProjectSideStations',
    rows: sideStationSummary
  },
  archive: true
})
