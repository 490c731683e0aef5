/** The ways to mark selected elements. */
import type { Commands } from '../engine/commands'
import type { Colour } from './elements'

type MarkElements = (commands: Commands, keys: string, others: boolean) => void

const paint =
  (...colour: Colour): MarkElements =>
  (commands, keys, others) =>
    commands.SetElementColor(keys, ...colour, others)

export const marks = {
  color1: paint(255, 0, 0),
  color2: paint(255, 255, 0),
  color3: paint(0, 0, 255),
  alpha: (commands, keys, others) => commands.SetElementAlpha(keys, 0.4, others),
  visible: (commands, keys, others) => commands.SetElementVisible(keys, false, others),
  /** The models are translucent. Selected elements aren't marked. */
  modelalpha: () => {}
} satisfies Record<string, MarkElements>
export type Mark = keyof typeof marks

/** Restores the elements' own colours. */
export const unmark = (commands: Commands, keys: string): void => {
  if (keys) commands.SetElementColor(keys, 255, 255, 255)
}
