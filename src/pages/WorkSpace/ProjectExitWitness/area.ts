/*
 * Describes the records of what leaves a project's site, with their list, form, detail and
 * approval, in one definition for defineRecordArea. A new record starts with the project's name
 * and a class already filled in. The list leaves that name out again where it only repeats the
 * current project, so a card shows just what differs.
 */
import { h } from 'vue'
import { crud } from '@/api/crud'
import { addExitWitnes, deleteExitWitness, editExitWitnes, getExitWitnessList } from '@/api/siteSupervision'
import { projectName } from '@/common/project'
import SimpleBody from '@/components/cards/simple-body.vue'
import { exitWitness, exitWitnessSummary } from '@/entities/exitWitness'
import { photoField } from '@/forms/watermark/photos'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, moment, pickUnits } from '@/shapes/area/fields'
import { states } from '@/shapes/area/states'
import { addedBy, longField } from '@/shapes/blocks/blocks'
import { currentScope } from '@/store/currentScope'
import { defineSharedList } from '@/store/sharedLists'

/**
 * The choices of the form. The class that initial sets has to be one of them.
 */
const classes = ['材料', '机械', '构配件', '人员']

/**
 * The heading names MaterialName before Name, as the material is optional in the form while the
 * name is filled in from the start.
 */
export const exitWitnesses = defineRecordArea(exitWitness, {
  name: '退场见证',
  api: crud(getExitWitnessList, addExitWitnes, editExitWitnes, deleteExitWitness),
  sharedList: defineSharedList('zj_project', 'SET_EXITWITNESSLIST', 'ExitWitnessList'),
  heading: ['MaterialName', 'Name'],
  pages: { folder: '/pages/WorkSpace/ProjectExitWitness', form: 'AddExitWitness' },
  list: {
    card: [
      {
        // The material may be left empty, in which case the card shows '--'. In the gist, a Name
        // equal to that of the current project becomes an empty string.
        subject: ({ MaterialName }) => MaterialName || '--',
        state: ['AuditStatus'],
        gist: [({ Name }) => (Name === projectName(currentScope.project?.ID ?? '') ? '' : Name), 'Specifications', 'Number'],
        who: addedBy,
        // SimpleBody is given the text as Description, so WorkWithContent is renamed on the way.
        // The attached files keep their name.
        part: ({ record: { WorkWithContent, AnnexFile } }) => h(SimpleBody, { bodyObj: { Description: WorkWithContent, AnnexFile } })
      }
    ]
  },
  // Takes the name from the project of the page; the user can still change it, which is why the
  // list compares the two.
  initial: ({ project }) => ({ Name: projectName(project), ExitWitnessClass: '材料' }),
  // A function, because photoField needs the project of the open page.
  form: ({ at }) => [
    { code: 'Name', label: '工程名称' },
    pickUnits('ConstructionUnit', '施工单位'),
    pickUnits('SupervisingUnit', '监理单位'),
    pickUnits('Construction', '建设单位'),
    { code: 'MaterialName', label: '名称', required: false },
    { code: 'ExitWitnessClass', label: '分类', el: 'select', list: classes, required: false },
    { code: 'Specifications', label: '规格', required: false },
    { code: 'Number', label: '数量', required: false },
    moment('ProcessingDate', '日期'),
    { code: 'WorkWithContent', label: '处理内容', el: 'textArea', required: false },
    attachments,
    photoField(at.project)
  ],
  detailTitle: '详情',
  blocks: [
    {
      rows: [
        ['工程名称', 'Name'],
        ['施工单位', 'ConstructionUnit'],
        ['监理单位', 'SupervisingUnit'],
        ['建设单位', 'Construction'],
        ['分类', 'ExitWitnessClass'],
        ['规格', 'Specifications'],
        ['数量', 'Number'],
        ['日期', 'ProcessingDate'],
        longField('处理内容', 'WorkWithContent'),
        ...states
      ]
    }
  ],
  approval: {
    table: 'ProjectExitWitnesses',
    rows: exitWitnessSummary
  },
  archive: true
})
