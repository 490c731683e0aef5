/** The actions on a task: release it, complete it, open its approval. */
import { h } from 'vue'
import { deletePlan, FinishTask } from '@/api/OtherUp'
import YqDownloadFile from '@/components/files/yqDownloadFile.vue'
import { files } from '@/entities/codecs'
import { handovers, type Task, task, taskStates } from '@/entities/task'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import { confirmDeletion } from '@/runtime/dialogs'
import { openPage } from '@/runtime/stack'
import type { Action } from '@/shapes/area/area'
import { attachments } from '@/shapes/area/fields'
import { act, whenSaved } from '@/shapes/area/moving'
import { useUser } from '@/store/user'
import { handOn } from './transfer'

/**
 * Both pages opened from here lie below this path: view appends viewTask, and follow appends
 * toApproval.
 */
const approvals = '/pages/WorkSpace/OtherUp/planDetail/toApproval'

/**
 * Compares only the first entry of SysUserInfo with the signed-in user, so further entries don't
 * count. The optional access keeps an empty list from throwing.
 */
export const isMine = ({ SysUserInfo: [responsible] }: Task): boolean => responsible?.UserID === useUser().UserID

/** Returns those who carry out the task. */
export const executorsOf = ({ ProjectOtherExecutors }: Task) => ProjectOtherExecutors.filter(({ Type }) => Type === handovers.executor)
/**
 * Gives an empty string for a task without executors, and the bare name, without a separator, for
 * a single one.
 */
export const executorNames = (task: Task): string =>
  executorsOf(task)
    .map(({ ToUserName }) => ToUserName)
    .join('、')

/**
 * Releasing means handing the task to executors: handOn asks for the people and sends the request,
 * and whenSaved gets its promise together with the success message.
 */
export const release: Action<Task> = {
  text: '发布任务',
  when: isMine,
  // Yields false for a draft and the message in every other state, so a task can't be released
  // twice.
  refuse: ({ BasicTaskStatus }) => BasicTaskStatus !== taskStates.draft && '该任务已发布！',
  run(record, { project, token }) {
    // These entries go into handOn, where title and confirmText replace its defaults. The two
    // disabled fields only remind the user which task it is; handOn places them above the choice
    // of people and doesn't send them.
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
}

/**
 * The counterpart of release: a draft is refused here, while release refuses everything but a
 * draft.
 */
export const view: Action<Task> = {
  text: '查看任务',
  link: true,
  refuse: ({ BasicTaskStatus }) => BasicTaskStatus === taskStates.draft && '该任务还未发布！',
  run: ({ ID }, { project: projectID, token: NavToken }) => openPage(`${approvals}/viewTask`, { projectID, ID, NavToken })
}

/**
 * Declares no props, so Vue hands this functional component its attributes under the names they
 * are passed with. The value therefore has to arrive as modelValue.
 */
const StoredFiles = ({ modelValue }: { modelValue: unknown }) => h(YqDownloadFile, { fileList: modelValue, mode: 'download' })

export const finish: Action<Task> = {
  text: '完成任务',
  // Each comparison yields its message or false, and || takes the first message. A task that is
  // neither a draft nor finished ends with false.
  refuse: ({ BasicTaskStatus }) =>
    (BasicTaskStatus === taskStates.draft && '任务还未发布，不能进行操作！') ||
    (BasicTaskStatus === taskStates.finished && '该任务已完成！'),
  run({ ID: id, Title, AnnexFile }, { project: projectID }) {
    // The files already on the task go in as linkedFiles and are only offered for download. That
    // field is left out when the task has none, so no empty section appears.
    const saved = openFormDialog({
      title: '完成任务',
      confirmText: '确定',
      decides: true,
      fields: [
        { code: 'Title', label: '工作内容' },
        { ...attachments, label: '上传文件' },
        ...(AnnexFile.length ? [{ code: 'linkedFiles', label: '关联文件', el: 'part' as const, part: StoredFiles, required: false }] : [])
      ],
      values: { Title, linkedFiles: AnnexFile },
      // Sends just the title and the uploaded files; linkedFiles stays behind. Reading and then
      // writing the files through the codec brings the form's value into the form in which it is
      // stored.
      save: values => FinishTask({ Title: values.Title, AnnexFile: files.write(files.read(values.AnnexFile)) }, { projectID, id })
    })
    return whenSaved(task.name, saved, '任务完成！')
  }
}

export const follow: Action<Task> = {
  text: '查看审批',
  duringApproval: true,
  // The status itself is the condition, so a task without one doesn't offer this action.
  when: ({ AuditStatus }) => AuditStatus,
  // This page takes the project as ProjectID, whereas viewTask takes it as projectID. The spelling
  // has to match the page that is opened.
  run: ({ ID }, { project: ProjectID, token: NavToken }) =>
    openPage(`${approvals}/toApproval`, { ProjectID, ID, NavToken, apiType: 'ProSysUser' })
}

export const remove: Action<Task> = {
  text: '删除',
  danger: true,
  // Yields the message, with the task's title in it, for a synchronised task, and a falsy value
  // for others.
  refuse: ({ IsSynchronous, Title }) => IsSynchronous && `${Title}为同步任务，且有对应的计划，无法删除！`,
  async run({ ID: id, Title }, { project: projectID }) {
    // The request is wrapped in a function and reached only after the confirmation, so nothing is
    // sent when the user declines.
    if (await confirmDeletion(Title, { title: '确定要删除吗?', text: '删除后，将无法恢复。' }))
      await act(task.name, () => deletePlan({ projectID, id }), '删除成功')
  }
}
