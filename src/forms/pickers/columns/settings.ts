import type { Entry, Names } from './columns'

export interface WheelSettings {
  title?: string
  /** With "unlinkedSelector", a list for each column. */
  list?: readonly (Entry | string)[] | readonly (readonly (Entry | string)[])[]
  mode?: 'selector' | 'multiSelector' | 'unlinkedSelector'
  /** The number of dependent columns. */
  level?: number
  /** The field names of an entry, if they aren't the default ones. */
  props?: Partial<Names>
  /** Adds a search for the entries of the first column. */
  searchShow?: boolean
  /** Adds a field for text to the picker. */
  streetShow?: boolean
  /** The text that was typed before. */
  street?: string
  /** Returned with each selection. */
  dataset?: object
  loading?: boolean
  showHeader?: boolean
  cancelText?: string
  confirmText?: string
  emptyText?: string
  /** Rows in view. */
  columnNum?: number
  cancelColor?: string
  confirmColor?: string
  emptyColor?: string
}

export interface SheetSettings {
  /** Adds a button that clears the selection. */
  clearable?: boolean
  /** The picker closes when the user confirms. */
  canHide?: boolean
  /** The wheels are part of the page, without a popup. */
  inline?: boolean
  showMask?: boolean
  maskColor?: string
  closeOnClickMask?: boolean
  animation?: boolean
  zIndex?: number
  /** The radius of the upper corners as a CSS length. */
  radius?: string
}
