import type { Entry, Names } from './columns'

export interface WheelSettings {
  title?: string
  /** With "unlinkedSelector" a list for each column. */
  list?: readonly (Entry | string)[] | readonly (readonly (Entry | string)[])[]
  mode?: 'selector' | 'multiSelector' | 'unlinkedSelector'
  /** How many columns depend on each other. */
  level?: number
  /** The names of an entry's fields, where they differ from the usual. */
  props?: Partial<Names>
  /** Looks for a text among the entries of the first column. */
  searchShow?: boolean
  /** Adds a typed text to the pick. */
  streetShow?: boolean
  /** The text that was typed before. */
  street?: string
  /** Handed back with every pick. */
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
  /** The sheet closes with an answer. */
  canHide?: boolean
  /** The wheels stand in the page, without a sheet. */
  inline?: boolean
  showMask?: boolean
  maskColor?: string
  closeOnClickMask?: boolean
  animation?: boolean
  zIndex?: number
  /** Of the upper corners, as a length. */
  radius?: string
}
