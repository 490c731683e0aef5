import { crud } from '@/api/crud'
import { addSideStation, deleteSideStation, editSideStation, getLabels, getSideStationList } from '@/api/siteSupervision'
import { labels } from '@/entities/codecs'
import { sideStation } from '@/entities/sideStation'
import { recordArea } from '@/record/area'
import { states } from '@/record/states'
import SideStationCard from './parts/SideStationCard.vue'

const work = '旁站的关键部位、关键工序'
const situation = '旁站的关键部位、关键工序施工情况'
const problems = '旁站的问题及处理情况'

export const area = recordArea(sideStation, {
  name: '旁站',
  api: crud(getSideStationList, addSideStation, editSideStation, deleteSideStation),
  slot: 'SET_SIDESTATIONLIST',
  pages: { folder: '/pages/WorkSpace/ProjectSideStation', form: 'AddSideStation' },
  list: { card: SideStationCard },
  load: async ({ projectID }) => labels.read(await getLabels({ projectID })),
  form: ({ loaded }) => [
    { code: 'Name', label: '工程名称', required: false },
    { code: 'Code', label: '工程编号', required: false },
    {
      code: 'ConstructionUnit',
      label: '施工单位',
      el: 'OrzMemberList',
      apiType: 'Department',
      title: '选择施工单位',
      EnableSelect: true,
      placeholder: '可选择，输入施工单位',
      required: false
    },
    { code: 'StartTime', label: '开始时间', el: 'date', timeType: 'datetime', required: false },
    { code: 'EndTime', label: '结束时间', el: 'date', timeType: 'datetime', required: false },
    {
      code: 'Supervisor',
      label: '监理人员',
      el: 'OrzMemberList',
      apiType: 'ProSysUser',
      title: '选择监理人员',
      EnableSelect: true,
      placeholder: '可选择，输入监理人员',
      required: false
    },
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
    { code: 'SiteOperation', label: work, el: 'textArea', required: false },
    { code: 'SiteOperationSituation', label: situation, el: 'textArea', required: false },
    { code: 'ProblemAndHandling', label: problems, el: 'textArea', required: false },
    { code: 'AnnexFile', label: '附件', el: 'uploadFile', required: false }
  ],
  rows: [
    ['工程编号', 'Code'],
    ['施工单位', 'ConstructionUnit'],
    ['开始时间', 'StartTime'],
    ['结束时间', 'EndTime'],
    ['监理人员', 'Supervisor'],
    [work, 'SiteOperation', { below: true }],
    [situation, 'SiteOperationSituation', { below: true }],
    [problems, 'ProblemAndHandling', { below: true }],
    ['标签', 'Label', { below: true }],
    ...states
  ],
  approval: {
    table: 'ProjectSideStations',
    rows: [
      ['工程名称', 'Name'],
      ['工程编号', 'Code'],
      [work, 'SiteOperation'],
      [situation, 'SiteOperationSituation'],
      [problems, 'ProblemAndHandling'],
      ['施工单位', 'ConstructionUnit'],
      ['旁站开始时间', 'StartTime'],
      ['旁站结束时间', 'EndTime'],
      ['监理人员', 'Supervisor'],
      ['标签', 'Label']
    ]
  },
  archive: true
})
