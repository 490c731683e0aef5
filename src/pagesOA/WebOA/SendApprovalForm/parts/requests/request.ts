/** The description of a request type, such as leave or overtime. It contains only the differences from other types. */
import type { Ref } from 'vue'
import type { Loaded } from '@/components/load'
import type { FileRecord } from '@/entities/file'
import type { Person } from '@/entities/user'
import type { FormField } from '@/forms/formList/fields'

/** The fields of all request types. */
export interface RequestValues {
  UserName: string
  DepartName: string
  RoleName: string
  BeginTime: string
  EndTime: string
  TotalDays: string
  TotalHours: string
  Hierarchy: string
  Reason: string
  Address: string
  LeaveType: string
  RecordMembers: Person[] | ''
  WorkAgencyMatters: string
  Area: string[] | ''
  needClockin: string
  Number: number | ''
  AnnexFile: FileRecord[] | ''
}
export type RequestField = FormField<keyof RequestValues>

export interface Request {
  /** The number of the request type. */
  applyType: number
  /** The end of the approval's title. */
  name: string
  /** Its image in /static/requests */
  icon: string
  /** Runs in the form's `setup`. It can read and change the form's values. */
  use(values: Partial<RequestValues>, organisation: string): RequestParts
}

interface RequestParts {
  /** Settings that the form needs before it is shown. */
  needs?: Loaded<unknown>
  fields: RequestField[] | Readonly<Ref<RequestField[]>>
  /** A help text under the form. */
  help?: Readonly<Ref<Help | undefined>>
  /** Waits for pending results of the server, and retries failed ones. */
  settle?(): Promise<void>
  /** Returns an error message for values that contradict each other. */
  complaint?(): string | undefined
  /** Fields whose stored value differs from the entered one. */
  record?(): Record<string, unknown>
}

interface Help {
  title?: string
  lines: string[]
}
