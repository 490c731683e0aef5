/** Codecs for states of records, which also define the colour. */
import { type Codec, codes, flag, text } from './codecs'

/** "s0" grey, "s2" orange, "s3" green, "s4" red, "s5" blue. */
export type Look = 's0' | 's1' | 's2' | 's3' | 's4' | 's5'

export interface State<T> extends Codec<T> {
  look(value: T): Look | undefined
}

/** A state that is stored as an index into `texts` and `looks`. By default, the colours are those of the approval states. */
export const states = (
  texts: readonly string[],
  looks: readonly Look[] = ['s0', 's1', 's2', 's3', 's4', 's5']
): State<number | undefined> => ({
  ...codes(texts),
  look: value => (value === undefined ? undefined : looks[value])
})

/** A boolean with its own texts. */
export const either = (no: string, yes: string, looks: readonly [Look, Look] = ['s2', 's3']): State<boolean> => ({
  ...flag,
  show: value => (value ? yes : no),
  look: value => looks[Number(value)]
})

/** A highlighted text, such as the type of a record. */
export const word = (look: Look = 's5'): State<string> => ({ ...text, look: () => look })

export const hasLook = (kind: object): kind is State<unknown> => 'look' in kind
