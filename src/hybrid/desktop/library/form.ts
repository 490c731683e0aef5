/**
 * Defines the fields of the client's forms, which the app's form component renders and validates. Values are selected with native browser
 * controls, because those of the app are made for touch.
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
import NativeField from './fields/NativeField.vue'
import TagsField from './fields/TagsField.vue'
import { kindsOf, type Wanted } from './uploads'

export interface Option {
  value: string
  label: string
}
type Row<Rest extends unknown[] = []> = (label: string, code: string, ...rest: Rest) => FormField

/** Fields are optional by default. `required` changes that. */
const field =
  (rest: object): Row =>
  (label, code) =>
    ({ label, code, required: false, ...rest }) as FormField

/** Renders a control of the library with its settings. It isn't recreated when the form's fields are computed again. */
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

/** Rows for the fields of a dialog. Each takes its caption and the name of its value. */
export const Form = {
  /** Makes rows required: the user can't leave them empty. */
  required: (...rows: FormField[]): FormField[] => rows.map(row => ({ ...row, required: true })),
  /** A line of text. */
  text,
  /** Several lines of text. */
  textarea: field({ el: 'textArea' }),
  /** A number. */
  number: field({ el: 'input', type: 'number' }),
  /** A password, which isn't shown. */
  Password: field({ el: 'input', type: 'password' }),
  /** An e-mail address. */
  email: field({ el: 'input', type: 'email', rexStr: emailText }),
  /** A phone number. */
  tel: field({ el: 'input', rexType: 'phone' }),
  /** A day. */
  Date: field(ownControl(NativeField, { type: 'date' })),
  /** A day with a time, to the second. */
  Date1: field(ownControl(NativeField, { type: 'datetime-local' })),
  /** Does the same as `Date`. */
  Date2: field(ownControl(NativeField, { type: 'date' })),
  /** Text that can't be changed. */
  Label: field({ el: 'span' }),
  /** The number of an instalment (第…期). */
  digitalInput: field(ownControl(InstalmentField)),
  /** A switch. */
  checkbox: field({ el: 's' }),

  /** One entry of a drop-down list (下拉). */
  XiaLa,
  /** Two drop-down lists that belong together, such as a department and a member. */
  XiaLa2: (label: string, codes: readonly [string, string], lists: readonly [readonly string[], readonly string[]]): FormField[] => [
    XiaLa(label, codes[0], lists[0]),
    XiaLa('', codes[1], lists[1])
  ],
  /** A line of text with suggestions. */
  datalist: ((label, code, list) => field(ownControl(NativeField, { list, free: true }))(label, code)) as Row<
    [list: readonly (string | Option)[]]
  >,
  /** Radio buttons. The first one is selected at first. */
  radio: ((label, code, list) => field({ el: 'radio_group', list })(label, code)) as Row<[list: readonly string[]]>,
  /** Any number of entries, all of them visible (下拉多选). */
  XiaLaDX: ((label, code, list) => field({ el: 'checkBox', list, multi: true })(label, code)) as Row<[list: readonly string[]]>,
  /** Any number of entries, or at most `most`, chosen by typing. */
  MultiSelect: tags(false),
  /** Entries of a list, or words of the user's own. */
  Tag: tags(true),
  /** A value that `choose` asks for, such as an element of a tree. */
  Tree: ((label, code, choose) => field(ownControl(ChosenField, { choose }))(label, code)) as Row<
    [choose: () => Promise<string | undefined>]
  >,
  /** Province, city and district. */
  Site: field(ownControl(AreaField)),

  /** Files of some kinds, which are uploaded at once. Without `multiple`, a new file replaces the old one. */
  UploadFile: files(),
  /** Does the same as `UploadFile`. */
  FileBox: files(),
  /** Pictures, which are uploaded at once. */
  FileShow: files(['pic']),
  /** Returns the JSON text with which a record stores files. */
  getFileData: (given: readonly FileRecord[]): string =>
    JSON.stringify(given.map(({ FileName, FileID }) => ({ Name: FileName, ID: FileID }))),

  /** A button within a form. */
  smbutton: (label: string, text: string, run: () => void): FormField =>
    field(ownControl(() => h('button', { type: 'button', class: 'link', onClick: run }, text)))(label, ''),
  /** A hint (提示). */
  Tishi: (text: string): FormField => ({ el: 'text_tip', label: text, showtexttip: true }) as FormField
}

/** The department that is responsible for a step of an approval. */
export const DepartTree = {
  /** A row for a dialog, in which the user chooses the department. */
  d: (label: string, code: string): FormField => field(ownControl(DepartField))(label, code)
}

/** The buttons of the client's text editor. */
export const toolbars = [
  'undo redo bold italic underline fontborder strikethrough superscript subscript fontsize forecolor simpleupload'.split(' ')
]
