/** The client's standard dialogs. Each resolves to the user's decision. */

import type { FormField, FormValues } from '@/forms/formList/fields'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import { mayBeStored } from '@/utils/request'
import { Alajax } from './requests'

/** A text, or form fields. Some functions of `Form` return several fields. */
type Content = string | readonly (FormField | readonly FormField[])[]

/** Returns the first option of each radio group, which is selected at first. */
const firstChoices = (fields: readonly FormField[]): FormValues =>
  Object.fromEntries(fields.flatMap(row => (row.el === 'radio_group' && row.code ? [[row.code, row.list?.[0]]] : [])))

/** `run` gets the form values. The dialog stays open if it returns `false`. `values` are the initial values. */
const dialog =
  (width: string, confirmText = '确定') =>
  (title: string, content: Content, run?: (values: FormValues) => unknown, values?: FormValues): Promise<boolean> => {
    const fields = typeof content === 'string' ? [] : content.flat()
    return openFormDialog({
      title,
      width,
      confirmText,
      confirmsByKey: true,
      ...(typeof content === 'string' ? { text: content } : { fields }),
      values: { ...firstChoices(fields), ...values },
      save: async entered => Boolean((await run?.(entered)) ?? true)
    })
  }

/** The texts and icons for deletions, other questions and errors. */
const themes = {
  delete: { header: '确定删除？', text: '删除后将无法恢复', name: '删除', sign: { icon: 'warning-circle', status: 's1' } },
  defeated: { header: '操作失败', text: '请检查您的操作', name: '关闭', btn2Show: false, sign: { icon: 'x-circle', status: 's4' } },
  save: { header: '确定保存？', text: '点击"保存"按钮即可保存成功', name: '保存', sign: { icon: 'question', status: 's3' } },
  modelopen: {
    header: '该模型未打开',
    text: '该模型未打开，是否打开并高亮构件？',
    name: '打开模型',
    sign: { icon: 'warning-circle', status: 's1' }
  }
} as const
export interface Words {
  type?: keyof typeof themes
  header?: string
  text?: string
  /** Text of the confirm button */
  name?: string
  /** Text of the cancel button, which error messages don't have */
  name2?: string
  btn2Show?: boolean
  /** Label of a checkbox */
  tick?: string
}

/** Resolves to `undefined` if the user cancels. */
async function Message({ type = 'delete', name2, tick, ...own }: Words = {}): Promise<{ ticked: boolean } | undefined> {
  const { header, text, name, btn2Show, sign } = { btn2Show: true, ...themes[type], ...own }
  const values: FormValues = { ticked: false }
  const fields: FormField[] | undefined = tick ? [{ el: 's', code: 'ticked', label: tick, required: false }] : undefined
  const agreed = await openFormDialog({
    title: header,
    text,
    sign,
    danger: type === 'delete',
    confirmText: name,
    cancelText: name2,
    cancel: btn2Show,
    fields,
    values
  })
  return agreed ? { ticked: Boolean(values.ticked) } : undefined
}

/**
 * Asks for confirmation, sends a request once, and waits for the response. Resolves to `undefined` if the user cancels. Errors have been
 * reported. After a lost response, the dialog stays open, so that the user can safely try again.
 */
async function confirmed<T>(
  title: string,
  text: string,
  send: () => Promise<T>,
  look: { width?: string; danger?: boolean } = {}
): Promise<T | undefined> {
  let sent: Promise<T> | undefined
  const save = (): Promise<unknown> => {
    sent = send()
    return sent.catch(error => {
      if (mayBeStored(error)) throw error
    })
  }
  await openFormDialog({ title, text, width: '500px', confirmText: '确定', save, ...look })
  return sent
}
const deletion =
  (width = '500px') =>
  <T>(title: string, text: string, url: string): Promise<T | undefined> =>
    confirmed(title, text, () => Alajax.delete<T>(url), { width, danger: true })

export const dialogs = {
  /** Asks for the values of some fields (see `Form`). Resolves to them, or to `undefined` if the user cancels. */
  async Model(title: string, content: Content, { width = '500px', values = {} as FormValues } = {}): Promise<FormValues | undefined> {
    let entered: FormValues | undefined
    const take = (given: FormValues): void => {
      entered = given
    }
    await dialog(width)(title, content, take, values)
    return entered
  },
  /** Asks a question, and resolves to whether the user agrees. */
  btn250: async (title: string, text: string): Promise<boolean> =>
    text.includes('删除') ? Boolean(await Message()) : dialog('250px')(title, text),
  /** Shows a text or fields in a dialog 500 pixels wide. The dialog stays open while `run` returns false. */
  btn500: dialog('500px'),
  /** Does the same as `btn500`, 600 pixels wide. */
  btn600: dialog('600px'),
  /** Does the same as `btn500`, 700 pixels wide. */
  btn700: dialog('700px'),
  /** Does the same as `btn500`, with a button 上传文件. */
  btnUpfile: dialog('500px', '上传文件'),
  /** Asks before something is deleted, saved or opened, or reports a failure. Resolves to `undefined` if the user cancels. */
  Message,
  /** Asks a question, then sends a DELETE request. Resolves to the response, or to `undefined` if the user cancels. */
  Delete: deletion(),
  /** Does the same as `Delete`, in a small dialog. */
  AlDelete: deletion('320px'),
  /** Does the same as `Delete`, 500 pixels wide. */
  AlDelete500: deletion('500px'),
  /** Asks a question, then sends a POST request with form fields. Resolves to the response. */
  AlPost: <T>(title: string, text: string, url: string, fields: Record<string, unknown>): Promise<T | undefined> =>
    confirmed(title, text, () => Alajax.post<T>(url, fields))
}
