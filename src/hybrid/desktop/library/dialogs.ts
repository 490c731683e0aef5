/** Messages and questions of the client, in the words that they always have. */
import { ask, type Message, showMessage } from '@/runtime/dialogs'
import { type RequestOptions, request } from '@/utils/request'

const say =
  (icon: Message['icon']) =>
  (text: string): void =>
    showMessage({ text, icon })

export const ZM = { danger: say('error'), success: say('success'), warning: say('none') }

/** What is asked before something can't be taken back. */
const questions = {
  delete: { title: '确定删除？', text: '删除后将无法恢复', confirmText: '删除' },
  defeated: { title: '操作失败', text: '请检查您的操作', confirmText: '关闭', cancel: false },
  save: { title: '确定保存？', text: '点击"保存"按钮即可保存成功', confirmText: '保存' },
  modelopen: { title: '该模型未打开', text: '该模型未打开，是否打开并高亮构件？', confirmText: '打开模型' }
}
interface Words {
  header?: string
  text?: string
  name?: string
}
/** Answers whether the user agrees. */
export function AlMessage(type: keyof typeof questions, { header, text, name }: Words = {}): Promise<boolean> {
  const usual = questions[type]
  return ask({ ...usual, title: header ?? usual.title, text: text ?? usual.text, confirmText: name ?? usual.confirmText })
}

/** Sends a request when the user agrees, once. Answers nothing when he doesn't; what fails has been told. */
async function confirmed<T>(title: string, text: string, options: RequestOptions): Promise<T | undefined> {
  return (await ask({ title, text })) ? request<T>(options) : undefined
}
export const AlDelete = <T>(title: string, text: string, url: string): Promise<T | undefined> =>
  confirmed(title, text, { url, method: 'DELETE', owed: 'nothing' })
export const AlPost = <T>(title: string, text: string, url: string, body: object): Promise<T | undefined> =>
  confirmed(title, text, { url, method: 'POST', body })

/** Tells something while the user is elsewhere: by the system, or else in the page's title. */
export async function _Notification(title: string, options?: NotificationOptions): Promise<void> {
  const may = 'Notification' in window && (await Notification.requestPermission()) === 'granted'
  if (may) new Notification(title, options)
  else {
    const before = document.title
    document.title = `【新消息】${title}`
    addEventListener(
      'focus',
      () => {
        document.title = before
      },
      { once: true }
    )
  }
}
