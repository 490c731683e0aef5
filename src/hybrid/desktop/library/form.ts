/** The rows of the client's forms, as fields that the app's own form shows and checks. */
import type { FormField } from '@/forms/formList/fields'

type Row<Rest extends unknown[] = []> = (label: string, code: string, ...rest: Rest) => FormField

const field =
  (rest: object): Row =>
  (label, code) =>
    ({ label, code, ...rest }) as FormField

const text = field({ el: 'input' })
const choice: Row<[list: readonly string[]]> = (label, code, list) => ({ label, code, el: 'select', list })

export const Form = {
  text,
  textarea: field({ el: 'textArea' }),
  number: field({ el: 'input', type: 'number' }),
  Password: field({ el: 'input', type: 'password' }),
  email: field({ el: 'input', rexType: 'email' }),
  tel: field({ el: 'input', rexType: 'phone' }),
  Date: field({ el: 'date' }),
  /** A moment, to the second. */
  Date1: field({ el: 'date', timeType: 'datetime-all' }),
  Date2: field({ el: 'date' }),
  Label: field({ el: 'span' }),
  /** One of a list; people may also type another. */
  XiaLa: choice,
  datalist: choice,
  radio: ((label, code, list) => ({ label, code, el: 'radio_group', list })) as Row<[list: readonly string[]]>,
  checkbox: field({ el: 's' }),
  /** Province, city and district, each by itself. */
  Site: field({ el: 'area' }),
  UploadFile: field({ el: 'uploadFile' }),
  Tishi: (text: string): FormField => ({ el: 'text_tip', label: text, showtexttip: true }) as FormField
}
