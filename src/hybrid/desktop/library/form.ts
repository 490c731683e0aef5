/**
 * The rows of the client's forms, as fields that the app's own form shows and checks. What is chosen is chosen by the browser's
 * controls: those of the app are made for thumbs.
 */
import { type Component, h, toRaw } from 'vue'
import type { FileRecord } from '@/entities/file'
import type { FormField } from '@/forms/formList/fields'
import Uploading from '../Uploading.vue'
import { emailText } from './checks'
import AreaField from './fields/AreaField.vue'
import ChosenField from './fields/ChosenField.vue'
import DepartField from './fields/DepartField.vue'
import InstalmentField from './fields/InstalmentField.vue'
import NativeField, { type Option } from './fields/NativeField.vue'
import TagsField from './fields/TagsField.vue'
import { kindsOf, type Wanted } from './uploads'

type Row<Rest extends unknown[] = []> = (label: string, code: string, ...rest: Rest) => FormField

/** Rows may stay empty. `required` turns one into a row that has to be filled in. */
const field =
  (rest: object): Row =>
  (label, code) =>
    ({ label, code, required: false, ...rest }) as FormField

/** A control of the library's own with its settings. It stays while the form's fields are worked out anew. */
const Own = ({ field, ...given }: { field: { control: Component; settings: object } }) =>
  h(toRaw(field.control), { ...given, ...field.settings })
const ownControl = (control: Component, settings: object = {}): object => ({ el: 'part', part: Own, control, settings })

const text = field({ el: 'input' })
const XiaLa: Row<[list: readonly (string | Option)[]]> = (label, code, list) => field(ownControl(NativeField, { list }))(label, code)
const files =
  (usual: Wanted = []): Row<[types?: Wanted, multiple?: boolean]> =>
  (label, code, types = usual, multiple = true) =>
    field(ownControl(Uploading, { multiple, kinds: kindsOf(types) }))(label, code)
const tags =
  (free: boolean): Row<[list?: readonly string[], most?: number]> =>
  (label, code, list, most) =>
    field(ownControl(TagsField, { list, most, free }))(label, code)

export const Form = {
  /** Makes rows that the user has to fill in. */
  required: (...rows: FormField[]): FormField[] => rows.map(row => ({ ...row, required: true })),
  text,
  textarea: field({ el: 'textArea' }),
  number: field({ el: 'input', type: 'number' }),
  Password: field({ el: 'input', type: 'password' }),
  email: field({ el: 'input', type: 'email', rexStr: emailText }),
  tel: field({ el: 'input', rexType: 'phone' }),
  Date: field(ownControl(NativeField, { type: 'date' })),
  /** A moment, to the second. */
  Date1: field(ownControl(NativeField, { type: 'datetime-local' })),
  Date2: field(ownControl(NativeField, { type: 'date' })),
  Label: field({ el: 'span' }),
  digitalInput: field(ownControl(InstalmentField)),
  checkbox: field({ el: 's' }),

  XiaLa,
  /** A department and somebody in it, or whatever else belongs together. */
  XiaLa2: (label: string, codes: readonly [string, string], lists: readonly [readonly string[], readonly string[]]): FormField[] => [
    XiaLa(label, codes[0], lists[0]),
    XiaLa('', codes[1], lists[1])
  ],
  /** Proposes, and takes any other text. */
  datalist: ((label, code, list) => field(ownControl(NativeField, { list, free: true }))(label, code)) as Row<
    [list: readonly (string | Option)[]]
  >,
  radio: ((label, code, list) => field({ el: 'radio_group', list })(label, code)) as Row<[list: readonly string[]]>,
  /** All that can be ticked is in sight. */
  XiaLaDX: ((label, code, list) => field({ el: 'checkBox', list, multi: true })(label, code)) as Row<[list: readonly string[]]>,
  MultiSelect: tags(false),
  /** Some of a list, or words of one's own. */
  Tag: tags(true),
  Tree: ((label, code, choose) => field(ownControl(ChosenField, { choose }))(label, code)) as Row<
    [choose: () => Promise<string | undefined>]
  >,
  /** Province, city and district, each by itself. */
  Site: field(ownControl(AreaField)),

  /** Files of some kinds, sent as soon as they are chosen. Without `multiple` a new one takes the place of the old. */
  UploadFile: files(),
  FileBox: files(),
  FileShow: files(['pic']),
  /** The fields of a file that a record keeps. */
  getFileData: (given: readonly FileRecord[]): string =>
    JSON.stringify(given.map(({ FileName, FileID }) => ({ Name: FileName, ID: FileID }))),

  smbutton: (label: string, text: string, run: () => void): FormField =>
    field(ownControl(() => h('button', { type: 'button', class: 'link', onClick: run }, text)))(label, ''),
  Tishi: (text: string): FormField => ({ el: 'text_tip', label: text, showtexttip: true }) as FormField
}

/** Where a step of an approval asks for a department. */
export const DepartTree = {
  d: (label: string, code: string): FormField => field(ownControl(DepartField))(label, code)
}

/** The buttons over a remark with markup. */
export const toolbars = [
  'undo redo bold italic underline fontborder strikethrough superscript subscript fontsize forecolor simpleupload'.split(' ')
]
