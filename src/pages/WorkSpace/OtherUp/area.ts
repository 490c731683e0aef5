/*
 * Defines the tasks of a menu entry: their list, form, detail page, actions and approval summary.
 * `load` fetches members and labels for the form, `initial` and `form` build on them, `refuse`
 * checks the input, and `complete` shapes what is sent. The menu token ties it together, as the
 * list filters by it and new tasks are stamped with it. `listSlot` is shared between the area and
 * the actions that move a task.
 */
import { crud } from '@/api/crud'
import { AddProjectOther, deletePlan, editProjectOther, getLabels, getPlanDetail, getPlanList, SetMoveUpDown } from '@/api/OtherUp'
import { today } from '@/common/dates'
import { day, labels } from '@/entities/codecs'
import { type Task, task, taskStates, taskSummary } from '@/entities/task'
import { fetchActiveMembers } from '@/forms/pickers/members'
import { showMessage } from '@/runtime/dialogs'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, moment, paragraph, pickOne } from '@/shapes/area/fields'
import { moves } from '@/shapes/area/moving'
import { states } from '@/shapes/area/states'
import { defineSharedList } from '@/store/sharedLists'
import { useUser } from '@/store/user'
import { where } from '@/utils/where'
import { executorNames, finish, follow, isMine, release, remove, view } from './parts/actions'
import Progress from './parts/Progress.vue'

const folder = '/pages/WorkSpace/OtherUp'

/**
 * Kept in a constant because it is needed twice: the area uses it as its shared list, and `moves`
 * reads the rows from it.
 */
const listSlot = defineSharedList<Task>('projectManagement', 'SET_BIDPLANLIST', 'BidPlanList')

export const tasks = defineRecordArea(task, {
  name: '任务',
  heading: 'Title',
  api: {
    ...crud(getPlanList, AddProjectOther, editProjectOther, deletePlan),
    // This endpoint names its parameters `projectID` and `id`, unlike the capitalised names used
    // elsewhere, so they are renamed here.
    find: ({ project: projectID }, id, options) => getPlanDetail({ projectID, id }, options)
  },
  sharedList: listSlot,
  pages: { folder, form: 'addPlan/addPlan' },
  list: { card: [], order: 'Sort desc', where: ({ token }) => where`NavToken=${token}` },

  // Fetches both lists in parallel. Each has its own `catch`, so if one fails it becomes empty
  // while the other stays usable and the form can still open.
  async load({ project: id, token: NavToken }) {
    const [members, known] = await Promise.all([
      fetchActiveMembers(id, { quiet: true }).catch(() => []),
      getLabels({ projectID: id, NavToken }, { quiet: true }).catch(() => [])
    ])
    // The pickers work with users, so each member is reduced to its `SysUser`.
    return { members: members.map(({ SysUser }) => SysUser), labels: labels.read(known) }
  },
  // Suggests the current user as the person in charge. If the members could not be loaded or the
  // user is not among them, the filter returns an empty list and nobody is preselected.
  initial(_, { members }) {
    return { StartDateTime: today(), EndDateTime: today(), SysUserInfo: members.filter(({ UserID }) => UserID === useUser().UserID) }
  },
  // The actual times, the progress and the update time exist only while editing. For a new task
  // these entries are false instead of a field. A task that is already synchronised has its switch
  // disabled, so it cannot be turned off here.
  form: ({ editing, record, loaded }) => [
    { code: 'Title', label: '工作内容', placeholder: '请输入标题，限20个字', maxlength: 20 },
    pickOne('SysUserInfo', '责任人', 'ProSysUser'),
    moment('StartDateTime', '计划开始时间'),
    moment('EndDateTime', '计划结束时间'),
    editing && moment('ActualStartDateTime', '实际开始时间'),
    editing && moment('ActualEndDateTime', '实际结束时间'),
    editing && { code: 'Completion', label: '任务进度', type: 'quantity', placeholder: '请输入', required: false },
    editing && moment('UpdatedTime', '更新时间'),
    attachments,
    { ...paragraph('Description', '描述'), maxlength: 100 },
    { code: 'IsSynchronous', label: '是否同步到任务', el: 's', showIcon: true, disabled: record?.IsSynchronous, required: false },
    {
      code: 'Tags',
      label: '标签',
      el: 'selectMultiple',
      list: loaded.labels,
      title: '标签',
      placeholder: '请选择',
      addLabel: true,
      required: false
    }
  ],
  on: () => ({ handleShowTips: () => showMessage({ text: '开启后，该工作内容将被同步至进度计划中！', duration: 3000 }) }),
  // Returns the first message that applies, or undefined to accept. The dates are compared as
  // text, equal ones pass, and an empty end date skips its check. A progress of 0 or 100 is
  // accepted, while 101 and -1 are refused.
  refuse({ values, editing }) {
    const { StartDateTime = '', EndDateTime = '', ActualStartDateTime = '', ActualEndDateTime = '', Completion = 0 } = values
    if (!editing) return
    if (EndDateTime && StartDateTime > EndDateTime) return '计划开始时间不能大于计划结束时间!'
    if (ActualEndDateTime && ActualStartDateTime > ActualEndDateTime) return '实际开始时间不能大于实际结束时间!'
    if (Completion > 100) return '任务进度不能大于100%!'
    if (Completion < 0) return '任务进度不能小于0!'
  },
  // The picker yields a list, of which the first user becomes `SysUser_ID`. The token and the
  // state from the query go out only for a new task, while an edit sends the progress instead.
  complete: (values, { at, editing }) => ({
    ...values,
    SysUser_ID: values.SysUserInfo?.[0]?.UserID ?? '',
    associateFlag: Boolean(values.IsSynchronous),
    // A cleared progress means that nothing is done yet.
    ...(editing ? { Completion: values.Completion ?? 0 } : { NavToken: at.token, ProjectState: at.query.ProjectState })
  }),
  // Prefixes the name of the menu entry, because several entries can use this area for different
  // kinds of tasks.
  formTitle: (editing, at) => at.name + (editing ? '修改' : '添加'),
  button: '确定',
  edited: '修改成功',
  back: { edited: 2 },

  detailTitle: at => `${at.name}详情`,
  blocks: [
    { subject: 'Title', state: ['BasicTaskStatus'], part: Progress },
    {
      cells: [
        ['负责人', ({ SysUserInfo: [responsible] }) => responsible?.UserName],
        ['执行人', executorNames],
        ['计划开始时间', 'StartDateTime', day],
        ['计划结束时间', 'EndDateTime', day],
        ['实际开始时间', 'ActualStartDateTime', day],
        ['实际结束时间', 'ActualEndDateTime', day],
        ...states,
        ['更新时间', 'UpdatedTime', day]
      ],
      rows: [['描述', 'Description', undefined, { below: true, hideIfEmpty: true }]]
    },
    { title: '成果文件', files: 'AnnexFile' }
  ],
  menu: '其他',
  // `refuse` follows the spread of `edit` and so replaces one that it may bring along. It gives
  // the message for a released task and false for others.
  actions: ({ edit, start }) => [
    { ...edit, refuse: ({ BasicTaskStatus }) => BasicTaskStatus === taskStates.released && '该任务还未完成，无法修改！' },
    release,
    view,
    finish,
    ...start,
    follow,
    ...moves<Task>(
      task.name,
      () => listSlot.rows,
      ({ ID: id, NavToken: navToken }, { project: ProjectInfo_ID }, isUp, neighbour) =>
        SetMoveUpDown({ ProjectInfo_ID, id, num: isUp ? 1 : 0, navToken, neighbour })
    ),
    remove
  ],
  // Offers a subset of the actions as next steps. `finish` is copied with a `when` of its own
  // here, which limits it to tasks that pass `isMine`.
  next: () => [release, { ...finish, when: isMine }, view],
  approval: {
    table: 'ProjectOthers',
    rows: taskSummary
  }
})
