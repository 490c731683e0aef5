/*
 * Describes a project's stamps in one object, from which `defineRecordArea` builds the pages that
 * sibling modules export. A stamp has a name, an image and, optionally, the departments and people
 * it is linked to. Field codes tie the parts together: what the form stores under `AnnexFile` is
 * what the card and the last detail block show, so a changed code has to change in each of them.
 */
import { crud } from '@/api/crud'
import { addProjectStampManage, deleteProjectStampManage, getProjectStampManage, setProjectStampManage } from '@/api/ProjectStampManage'
import { stamp } from '@/entities/stamp'
import { openDialog } from '@/runtime/present'
import { defineRecordArea } from '@/shapes/area/area'
import { addedBy, longField } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'
import StampManageRecord from './parts/StampManageRecord.vue'

export const stamps = defineRecordArea(stamp, {
  name: '',
  api: crud(getProjectStampManage, addProjectStampManage, setProjectStampManage, deleteProjectStampManage),
  sharedList: defineSharedList('projectManagement', 'SET_CONTRACTPLANLIST', 'ContractPlanList'),
  pages: { folder: '/pages/WorkSpace/ProjectStampManage', form: 'addProjectStampManage' },
  list: {
    // The area's own `name` is empty, so the heading comes from `at`.
    title: at => at.name,
    query: () => ({ type: '0' }),
    card: [
      {
        subject: 'Name',
        who: addedBy,
        rows: [['编号', 'NO']],
        files: 'AnnexFile'
      }
    ],
    add: { text: '增加' }
  },
  // The two member pickers may stay empty. The name and the image carry no such exemption.
  form: () => [
    { code: 'Name', label: '章名称', placeholder: '请输入' },
    { code: 'AnnexFile', label: '章图片', el: 'uploadFile', count: 1 },
    {
      code: 'ProjectDepartProjectStampManages',
      label: '关联部门',
      el: 'OrzMemberList',
      apiType: 'Department',
      required: false,
      title: '选择部门',
      placeholder: '请选择'
    },
    {
      code: 'ProjectStampManageUsers',
      label: '关联人员',
      el: 'OrzMemberList',
      apiType: 'ProSysUser',
      required: false,
      title: '选择人员',
      placeholder: '请选择'
    }
  ],
  // Runs for additions and edits alike. The token is spread last, so it wins over a value of the
  // same name.
  complete: (values, { at }) => ({ ...values, navtoken: at.token }),
  back: { edited: 2 },
  removed: '删除成功！',
  detailTitle: '用章管理详情',
  blocks: [
    {
      subject: 'Name',
      rows: [longField('关联部门', 'ProjectDepartProjectStampManages'), longField('关联人员', 'ProjectStampManageUsers')]
    },
    { title: '章图片', files: 'AnnexFile' }
  ],
  // The dialog takes the project from the page, but the ID and name from the record that is shown.
  actions: ({ edit, remove }) => [
    edit,
    { text: '用章记录', run: ({ ID, Name }, { project }) => openDialog(StampManageRecord, { project, stamp: ID, name: Name }) },
    remove
  ]
})
