/** What the staff ask for has much in common; each kind of request says here what is its own. */
import type { Ref } from 'vue'
import type { Loaded } from '@/components/load'
import type { FileRecord } from '@/entities/file'
import type { Person } from '@/entities/user'
import type { FormField } from '@/forms/formList/fields'

/** What is filled in, of all kinds together. */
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
  /** Ends the title of its approval. */
  name: string
  /** Runs in the set-up of the form, whose values it may read and write. */
  use(values: Partial<RequestValues>, organisation: string): RequestParts
}

interface RequestParts {
  /** Choices without which nothing can be asked for. */
  needs?: Loaded<unknown>
  fields: RequestField[] | Readonly<Ref<RequestField[]>>
  /** What one should know before asking. */
  help?: Readonly<Ref<Help | undefined>>
  /** Waits for what the server has still to count, and asks again if that failed. */
  settle?(): Promise<void>
  /** What is wrong though everything is filled in. */
  complaint?(): string | undefined
  /** What is stored otherwise than it was filled in. */
  record?(): Record<string, unknown>
  /** What approvers read, by captions. */
  summary(): Record<string, unknown>
}

interface Help {
  title?: string
  lines: string[]
}
