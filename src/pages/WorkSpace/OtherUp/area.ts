import dayjs from 'dayjs'
import { h } from 'vue'
import { crud } from '@/api/crud'
import {
  AddProjectOther,
  deletePlan,
  editProjectOther,
  FinishTask,
  getLabels,
  getPlanDetail,
  getPlanList,
  SetMoveUpDown
} from '@/api/OtherUp'
import { sysUserInfo } from '@/api/QRmobile'
import { $tip } from '@/common/tip'
import YqDownloadFile from '@/components/files/yqDownloadFile.vue'
import { day, files, labels } from '@/entities/codecs'
import { handovers, type Task, task, taskStates } from '@/entities/task'
import { askForm } from '@/forms/formList/askForm'
import { ask, showMessage } from '@/runtime/dialogs'
import { openPage } from '@/runtime/stack'
import { type Action, recordArea } from '@/shapes/area/area'
import { attachments, moment, one, paragraph } from '@/shapes/area/fields'
import { act, moves, whenSaved } from '@/shapes/area/moving'
import { states } from '@/shapes/area/states'
import type { At } from '@/shapes/place'
import { slot } from '@/store/slots'
import { useUser } from '@/store/user'
import { where } from '@/utils/where'
import { handOn } from './parts/handing'
import Progress from './parts/Progress.vue'

const folder = '/pages/WorkSpace/OtherUp'
const approvals = `${folder}/planDetail/toApproval`

const listed = slot<Task>('projectManagement', 'SET_BIDPLANLIST', 'BidPlanList')
export const isMine = ({ SysUserInfo: [responsible] }: Task): boolean => responsible?.UserID === useUser().UserID

/** An action that says why it isn't possible, by the first thing that stands against it. */
const guarded = (text: string, refuse: (record: Task) => string | false, run: Action<Task>['run']): Action<Task> => ({
  text,
  run(record, at) {
    const refusal = refuse(record)
    return refusal ? $tip.toast(refusal) : run(record, at)
  }
})

const release = guarded(
  '发布任务',
  record => (!isMine(record) && '负责人才能发布任务！') || (record.BasicTaskStatus !== taskStates.draft && '该任务已发布！'),
  (record, { project, token }) => {
    const question = {
      title: '发布任务',
      confirmText: '发布',
      fields: [
        { code: 'Title', label: '工作内容', disabled: true },
        { code: 'SysUserInfo', label: '责任人', disabled: true }
      ],
      values: { Title: record.Title, SysUserInfo: record.SysUserInfo[0]?.UserName }
    }
    return whenSaved(task.name, handOn(record, { kind: handovers.executor, project, token, ...question }), '发布成功')
  }
)

const view = guarded(
  '查看任务',
  record => record.BasicTaskStatus === taskStates.draft && '该任务还未发布！',
  ({ ID }, { project: projectID, token: NavToken }) => openPage(`${approvals}/viewTask`, { projectID, ID, NavToken })
)

const Held = ({ modelValue }: { modelValue: unknown }) => h(YqDownloadFile, { fileList: modelValue, mode: 'download' })

const finish = guarded(
  '完成任务',
  ({ BasicTaskStatus }) =>
    (BasicTaskStatus === taskStates.draft && '任务还未发布，不能进行操作！') ||
    (BasicTaskStatus === taskStates.finished && '该任务已完成！'),
  ({ ID: id, Title, AnnexFile }, { project: projectID }) => {
    const saved = askForm({
      title: '完成任务',
      confirmText: '确定',
      fields: [
        { code: 'Title', label: '工作内容' },
        { ...attachments, label: '上传文件' },
        ...(AnnexFile.length ? [{ code: 'held', label: '关联文件', el: 'part' as const, part: Held, required: false }] : [])
      ],
      values: { Title, held: AnnexFile },
      save: values => FinishTask({ Title: values.Title, AnnexFile: files.write(files.read(values.AnnexFile)) }, { projectID, id })
    })
    return whenSaved(task.name, saved, '任务完成！')
  }
)

const follow = guarded(
  '查看审批',
  ({ AuditStatus }) => !AuditStatus && '该条数据未提交审批！',
  ({ ID }, { project: ProjectID, token: NavToken }) =>
    openPage(`${approvals}/toApproval`, { ProjectID, ID, NavToken, apiType: 'ProSysUser' })
)

const remove: Action<Task> = {
  ...guarded(
    '删除',
    ({ IsSynchronous, Title }) => IsSynchronous && `${Title}为同步任务，且有对应的计划，无法删除！`,
    async ({ ID: id }, { project: projectID }) => {
      if (await ask({ text: '删除后，将无法恢复。确定要删除吗?' })) await act(task.name, () => deletePlan({ projectID, id }), '删除成功')
    }
  ),
  danger: true
}

const titled = (what: string) => (at: At) => at.name + what

export const tasks = recordArea(task, {
  name: '任务',
  heading: 'Title',
  api: {
    ...crud(getPlanList, AddProjectOther, editProjectOther, deletePlan),
    one: ({ project: projectID }, id) => getPlanDetail({ projectID, id })
  },
  slot: listed,
  pages: { folder, form: 'addPlan/addPlan' },
  list: { card: [], order: 'Sort desc', where: ({ token }) => where`NavToken=${token}` },

  async load({ project: id, token: NavToken }) {
    const [members, known] = await Promise.all([
      sysUserInfo({ id, order: '(SysUser.UserName) asc' }, { quiet: true }).catch(() => []),
      getLabels({ projectID: id, NavToken }, { quiet: true }).catch(() => [])
    ])
    return { members: members.map(({ SysUser }) => SysUser), labels: labels.read(known) }
  },
  initial(_, { members }) {
    const today = dayjs().format('YYYY-MM-DD')
    return { StartDateTime: today, EndDateTime: today, SysUserInfo: members.filter(({ UserID }) => UserID === useUser().UserID) }
  },
  form: ({ editing, record, loaded }) => [
    { code: 'Title', label: '工作内容', placeholder: '请输入标题，限20个字', maxlength: 20 },
    one('SysUserInfo', '责任人', 'ProSysUser'),
    moment('StartDateTime', '计划开始时间'),
    moment('EndDateTime', '计划结束时间'),
    editing && moment('ActualStartDateTime', '实际开始时间'),
    editing && moment('ActualEndDateTime', '实际结束时间'),
    editing && { code: 'Completion', label: '任务进度', type: 'number', placeholder: '请输入', required: false },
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
  refuse({ values, editing }) {
    const { StartDateTime = '', EndDateTime = '', ActualStartDateTime = '', ActualEndDateTime = '' } = values
    if (!editing) return
    if (EndDateTime && StartDateTime > EndDateTime) return '计划开始时间不能大于计划结束时间!'
    if (ActualEndDateTime && ActualStartDateTime > ActualEndDateTime) return '实际开始时间不能大于实际结束时间!'
  },
  complete: (values, { at, editing }) => ({
    ...values,
    SysUser_ID: values.SysUserInfo?.[0]?.UserID ?? '',
    associateFlag: Boolean(values.IsSynchronous),
    ...(!editing && { NavToken: at.token, ProjectState: at.query.ProjectState })
  }),
  formTitle: (editing, at) => at.name + (editing ? '修改' : '添加'),
  button: '确定',
  edited: '修改成功',
  back: { edited: 2 },

  detailTitle: titled('详情'),
  blocks: [
    { subject: 'Title', state: ['BasicTaskStatus'], part: Progress },
    {
      cells: [
        ['计划开始时间', 'StartDateTime', day],
        ['计划结束时间', 'EndDateTime', day],
        ['实际开始时间', 'ActualStartDateTime', day],
        ['实际结束时间', 'ActualEndDateTime', day],
        ...states,
        ['更新时间', 'UpdatedTime', day]
      ],
      rows: [['描述', 'Description', undefined, { below: true, ifFilled: true }]]
    },
    { title: '成果文件', files: 'AnnexFile' }
  ],
  menu: '其他',
  actions: ({ edit, approve: [start] }) => [
    guarded('编辑', ({ BasicTaskStatus }) => BasicTaskStatus === taskStates.released && '该任务还未完成，无法修改！', edit.run),
    release,
    view,
    finish,
    ...(start ? [start] : []),
    follow,
    ...moves<Task>(
      task.name,
      () => listed.rows,
      ({ ID: id, NavToken: navToken }, { project: ProjectInfo_ID }, isUp) =>
        SetMoveUpDown({ ProjectInfo_ID, id, num: isUp ? 1 : 0, navToken })
    ),
    remove
  ],
  next: () => [
    { ...release, when: record => record.BasicTaskStatus === taskStates.draft && isMine(record) },
    { ...finish, when: record => record.BasicTaskStatus === taskStates.released && isMine(record) },
    { ...view, when: record => record.BasicTaskStatus !== taskStates.draft }
  ],
  approval: {
    table: 'ProjectOthers',
    rows: [
      ['任务状态', 'BasicTaskStatus'],
      ['实际开始时间', 'ActualStartDateTime', day],
      ['工作内容', 'Title'],
      ['归档状态', ({ IsArchive }) => (IsArchive ? '已归档' : '未归档')],
      ['更新时间', 'UpdatedTime', day],
      ['计划开始时间', 'StartDateTime', day],
      ['计划结束时间', 'EndDateTime', day],
      ['负责人', ({ ProjectOtherExecutors: [first] }) => first?.FromUserName]
    ]
  }
})
