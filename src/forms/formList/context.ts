/** The context that a form provides to its controls. */
import { type InjectionKey, inject, onBeforeUnmount } from 'vue'
import type { Settings } from './config'
import type { Read } from './expression'
import type { FormField, FormValues } from './fields'

/** The events of a form, except those for its values. */
export interface FormEvents {
  selectConfirm: [picked: unknown[], code: string | undefined, values: FormValues]
  del: [left: unknown[], code: string | undefined]
  Select: [text: string, values: FormValues, pick: unknown]
  SelectBidMethod: [pick: { value: string; code?: string; idStr?: string }]
  dateChange: [values: FormValues]
  switchChange: [on: boolean, code: string | undefined]
  /** The field, with the typed text as its `value`. */
  ChangeInput: [field: FormField & { value: string }]
  ChangeClearValue: [values: FormValues]
  areaSelect: [area: { value: string; code?: string; id?: string }]
  onImgAndVideoSuccess: [files: unknown[], values: FormValues]
  add: [values: FormValues]
  actionSheet: [values: FormValues]
  Modalconfirm: [rule: { txt: string; Value: string }]
  CallbackPayType: [index: number]
  BigMoney: [capitals: string]
  enter: [values: FormValues]
  rightClick: [field: FormField & { value: unknown }]
  handleShowTips: []
  /** Requests a verification code for the value of a field. False if the value is invalid. */
  yzmRelatCode: [wanted: { code: string; results: string | false }]
}

export interface FormContext {
  readonly fields: readonly FormField[]
  /** The reactive values of all fields. */
  readonly values: FormValues
  /** Returns a value for a condition. */
  readonly read: Read
  isVisible(field: FormField): boolean
  /** The contract that a payment plan belongs to. */
  readonly ContractInfo: object
  emit<E extends keyof FormEvents>(event: E, ...carried: FormEvents[E]): void
  readonly config: Settings
  /** The validation errors, by field code. */
  readonly errors: ReadonlyMap<string, string>
  /** Called when the user presses the keyboard's enter key. */
  enter(): void
}
export const formKey: InjectionKey<FormContext> = Symbol('form')

export function useFormContext(): FormContext {
  const form = inject(formKey)
  if (!form) throw new Error('A field stands outside a form')
  return form
}

/** Other fields of a tender or a payment depend on these. */
const leading = ['BidMethod', 'PayMethod', 'PeriodMethod']
export function emitSelect(form: FormContext, picked: { value: string; code: string; idStr: string }): void {
  form.emit('Select', picked.value, form.values, picked)
  if (leading.includes(picked.code)) form.emit('SelectBidMethod', picked)
}

/** Runs before validation. A returned string fails the validation and is shown as the field's error message. */
type Settle = () => string | undefined | Promise<string | undefined>
export interface PendingWork {
  settle: Settle
  /** Whether the user would lose something by leaving now, such as a pending upload. */
  busy(): boolean
}
export const pendingWorkKey: InjectionKey<Set<PendingWork>> = Symbol('pendingWork')

/** Registers a control's work that must finish before validation, such as uploads or text that isn't committed yet. */
export function beforeCheck(settle: Settle, busy = () => false): void {
  const pendingWork = inject(pendingWorkKey, undefined)
  const work = { settle, busy }
  pendingWork?.add(work)
  onBeforeUnmount(() => pendingWork?.delete(work))
}
