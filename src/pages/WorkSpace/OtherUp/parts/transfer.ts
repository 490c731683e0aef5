/** Assigns a task to members of its project, or sends it to them for information. */
import { ReleaseTask, ReleaseTask1 } from '@/api/OtherUp'
import { people } from '@/entities/codecs'
import { handovers, type Task } from '@/entities/task'
import type { FormField } from '@/forms/formList/fields'
import { type FormQuestion, openFormDialog } from '@/forms/formList/openFormDialog'

/**
 * Maps the kind of handover to its request; save in handOn looks it up by the same number.
 */
const send = { [handovers.executor]: ReleaseTask, [handovers.reader]: ReleaseTask1 }

/**
 * A function, because the choice of people depends on the project whose members are offered.
 */
const members = (ProjectID: string): FormField => ({
  code: 'TransferUserInfo',
  label: '执行人',
  el: 'OrzMemberList',
  apiType: 'ProSysUser',
  ProjectID,
  title: '选择人员',
  placeholder: '请选择'
})

interface Handing extends Partial<Omit<FormQuestion, 'fields'>> {
  /** Shown above the choice of people. */
  fields?: FormField[]
  /**
   * One of the values of handovers. It selects the request and, as text, becomes the subject of
   * the dialog.
   */
  kind: number
  project: string
  /** Further fields of the request. */
  token?: string
}

/**
 * The order of the spread matters: a caller's entries replace the title, subject, button text and
 * decides above it, but can't replace fields or save, which come after it.
 */
export const handOn = (task: Task, { kind, project, token, fields = [], ...question }: Handing): Promise<boolean> =>
  openFormDialog({
    title: '选择人员',
    subject: String(kind),
    confirmText: '确定',
    decides: true,
    ...question,
    fields: [...fields, members(project)],
    // Renames each chosen person for the request, so UserID becomes TransID and UserName becomes
    // TransName. Without a token, navtoken is left out of the request altogether.
    async save({ TransferUserInfo }) {
      const chosen = people.read(TransferUserInfo).map(({ UserID: TransID, UserName: TransName }) => ({ TransID, TransName }))
      await send[kind]?.({ TransferUserInfo: chosen, ...(token && { navtoken: token }) }, { projectID: project, id: task.ID })
    }
  })
