/** The description of a kind of request, such as leave or overtime: only what is special about it. */
import type { Ref } from 'vue'
import type { Loaded } from '@/components/load'
import type { FileRecord } from '@/entities/file'
import type { Person } from '@/entities/user'
import type { FormField } from '@/forms/formList/fields'

/** The fields of all kinds of requests together. */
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
  /** Its number among the kinds. */
  applyType: number
  /** The end of its approval's title. */
  name: string
  /** Runs in the set-up of the form, whose values it may read and write. */
  use(values: Partial<RequestValues>, organisation: string): RequestParts
}

interface RequestParts {
  /** Settings that have to be loaded before the form can show. */
  needs?: Loaded<unknown>
  fields: RequestField[] | Readonly<Ref<RequestField[]>>
  /** A help text under the form. */
  help?: Readonly<Ref<Help | undefined>>
  /** Waits while the server counts, and asks again if that failed. */
  settle?(): Promise<void>
  /** The message for values that don't go together. */
  complaint?(): string | undefined
  /** Fields that are stored otherwise than they were filled in. */
  record?(): Record<string, unknown>
  /** The summary for approvers, by captions. */
  summary(): Record<string, unknown>
}

interface Help {
  title?: string
  lines: string[]
}
