/*
 * Describes samples taken under witness as a record area. A sample goes through two stages: the
 * form records how it was taken, and the separate action `sendSample` later adds who sent it and
 * which lines of its record went along. The detail shows the second stage in a block of its own,
 * and only when such lines exist.
 */
import { crud } from '@/api/crud'
import { addSample, deleteSample, getSampleList, setSample } from '@/api/sampling'
import { projectName } from '@/common/project'
import { sample, sampleSummary } from '@/entities/sample'
import { photoField } from '@/forms/watermark/photos'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, date, pickPeople, pickUnits } from '@/shapes/area/fields'
import { states } from '@/shapes/area/states'
import { addedBy } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import { samplingFacts, sendingFacts } from './parts/rows'
import { sendSample } from './parts/sendSample'

export const samples = defineRecordArea(sample, {
  name: '取样见证',
  api: crud(getSampleList, addSample, setSample, deleteSample),
  sharedList: defineSharedList('zj_project', 'SET_SAMPLELIST', 'sampleList'),
  heading: ['SampleName', 'Code'],
  pages: { folder: '/pages/WorkSpace/ProjectSampleTestimony', form: 'Add' },
  list: {
    card: [
      {
        // Only the code is mandatory in the form, so a sample may have no name to show.
        subject: ({ SampleName }) => SampleName || '--',
        gist: [({ Code }) => Code && `NO. ${Code}`, 'EngineeringSite'],
        who: addedBy
      }
    ]
  },
  // A new form starts with the name of the project, which the user can still change.
  initial: ({ project }) => ({ Name: projectName(project) }),
  // The fields about sending are not offered here, because the dialog of `sendSample` fills them.
  // The people and units are chosen with pickers, and the photo field needs the project.
  form: ({ at }) => [
    { code: 'Code', label: '编号', placeholder: '请输入编号，限20字' },
    { code: 'Name', label: '名称', required: false },
    { code: 'SampleName', label: '样品名称', placeholder: '请输入名称，限20字', required: false },
    { code: 'EngineeringSite', label: '工程部位', required: false },
    { code: 'SampleNumber', label: '取样数量', required: false },
    { code: 'SamplingLocation', label: '取样地点', required: false },
    pickPeople('Sampler', '取样人', '取样人员'),
    pickPeople('SampleWitness', '见证人', '见证人员'),
    date('SamplingDate', '取样日期'),
    pickUnits('ConstructionUnit', '施工单位'),
    pickUnits('SupervisingUnit', '监理单位'),
    attachments,
    { code: 'SamplingRecord', label: '见证取样记录', el: 'addFlow', required: false },
    photoField(at.project)
  ],
  // The button names what happens: "完成" for an existing sample, "添加" for a new one.
  button: editing => (editing ? '完成' : '添加'),
  detailTitle: '详情',
  blocks: [
    { rows: [...samplingFacts, ...states] },
    { title: '送样', when: ({ InspectionRecord }) => InspectionRecord.length, rows: sendingFacts }
  ],
  approval: {
    table: 'ProjectSampleTestimonies',
    rows: sampleSummary
  },
  archive: true,
  // Sending comes first. `edit` and `remove` are copied with a new text, which leaves their
  // behaviour and the area's own objects unchanged. `approve` and `archive` are lists, so they are
  // spread.
  actions: ({ edit, approve, archive, remove }) => [
    sendSample,
    { ...edit, text: '编辑取样' },
    ...approve,
    ...archive,
    { ...remove, text: '删除取样' }
  ]
})
