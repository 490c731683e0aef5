/** States of records: a code, its text, and the look in which it is shown wherever it stands. */
import { type Codec, codes, flag, text } from './codecs'

/** "s0" grey, "s2" orange, "s3" green, "s4" red, "s5" blue. */
export type Look = 's0' | 's1' | 's2' | 's3' | 's4' | 's5'

export interface State<T> extends Codec<T> {
  look(value: T): Look | undefined
}

/** `looks` stand at the places of their texts; those of approvals are their codes. */
export const states = (
  texts: readonly string[],
  looks: readonly Look[] = ['s0', 's1', 's2', 's3', 's4', 's5']
): State<number | undefined> => ({
  ...codes(texts),
  look: value => (value === undefined ? undefined : looks[value])
})

/** One of two things. */
export const either = (no: string, yes: string, looks: readonly [Look, Look] = ['s2', 's3']): State<boolean> => ({
  ...flag,
  show: value => (value ? yes : no),
  look: value => looks[Number(value)]
})

/** A word, such as the kind of a record, that stands out wherever it is shown. */
export const word = (look: Look = 's5'): State<string> => ({ ...text, look: () => look })

export const hasLook = (kind: object): kind is State<unknown> => 'look' in kind
