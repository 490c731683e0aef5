/** Fields that open a picker. */
import type { Kind } from '@/components/formList/kind'

export interface PickerKinds {
  /** One text of a list, or one of linked columns. The value is the text. */
  select: {
    list?: readonly (string | Column)[]
    level?: number
    isObj?: boolean
    resh?: boolean
    search?: boolean
    title?: string
    type?: 'radio'
  }
  /** Options that the page knows. */
  selectMultiple: { list?: ValueOption[]; type?: 'radio' | 'checkbox'; title?: string; avatorStatus?: boolean; addLabel?: boolean }
  /** People, or whatever else the server lists by name. */
  OrzMemberList: {
    type?: 'radio' | 'checkbox'
    title?: string
    apiType?: MemberSource
    /** The user may type a name that isn't listed. */
    EnableSelect?: boolean
    ApplyUserID?: string
    ProjectType?: string | number
    project?: string | number
    avatorStatus?: boolean
    Alternativeuser?: { UserID: string; UserName: string }[] | string
  }
  selectTemplate: { list?: object[]; title?: string; avatorStatus?: boolean; editState?: boolean }
  /** Files of the project, or with `ifRadio` one of their folders. */
  selectTree: { list?: object[]; title?: string; ifRadio?: boolean; hasFile?: boolean }
  /** Departments, or with a `list` the members in them. */
  orz_depart_one: { list?: object[]; title?: string; type?: 'radio' | 'checkbox'; Notellipsis?: boolean }
  select_project: { list?: object[]; title?: string; type?: 'radio' | 'checkbox' }
  /** Province, city and district. `mark` stands between them; `streetInput` adds a line for the street. */
  area: { level?: number; search?: boolean; streetInput?: boolean; mark?: string }
  mapLocation: object
}

export interface Column {
  label: string
  value: string | number
  children?: Column[]
}
export interface ValueOption {
  valueCode: string
  valueName: string
  checked?: boolean
  avatarUrl?: string
  Avatar?: unknown
  SysUser?: unknown
}
export type MemberSource =
  'ProSysUser' | 'OrzSysUser' | 'Project' | 'depart' | 'unit' | 'contract' | 'MaterialName' | 'CommissionedUnit' | 'Department' | ''

export const pickerKinds: Partial<Record<keyof PickerKinds, Kind>> = {}
