/** A value of a record on its detail page. */
export interface DetailRow {
  /** Without one the value stands alone, as a heading. */
  label?: string
  /** The value; a list for `special` and for the type 2. */
  code?: unknown
  /** The value is long, and stands under its label. */
  wordWrapStatus?: boolean | number
  /** `code` lists {type, Content}: a line for each. */
  special?: boolean
  /** 2: `code` lists texts, which are numbered. */
  type?: number
  /** `code` is markup. */
  parse?: boolean
  contentType?: 'html'
  /** False keeps the label and leaves the value out. */
  show?: boolean | number
  /** Of the status tables: the value is a state. */
  color?: string
  /** The value leads further: a tap on it is told by `clickCode`. */
  link?: boolean
  /** A note under the row. */
  tips?: string
}
