/** An option that a page offers. */
export interface ValueOption {
  valueCode: string
  valueName: string
  checked?: boolean
  /** Of people: their picture, the file behind it, and their account. */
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
