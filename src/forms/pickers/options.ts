/** An option that a page offers. */
export interface ValueOption {
  valueCode: string
  valueName: string
  checked?: boolean
  /** Only for people: their picture, its file, and their account. */
  avatarUrl?: string
  Avatar?: unknown
  avatar?: string
  SysUser?: unknown
}

export interface OptionSettings {
  type?: 'radio' | 'checkbox'
  list?: readonly ValueOption[]
  title?: string
  /** Whether the options are shown with their pictures. */
  avatorStatus?: boolean
  /** Lets the user add options. */
  addLabel?: boolean
}
