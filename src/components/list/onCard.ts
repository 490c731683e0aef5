/** Provides whether a component is on a card of a list, where it is smaller, and whether a tap on the card opens a page. */
import { type InjectionKey, inject, provide } from 'vue'

const onCardKey: InjectionKey<{ opens: boolean }> = Symbol('on a card')

/** Called by lists. Applies to all components on their cards. */
export const provideOnCard = (opens: boolean): void => provide(onCardKey, { opens })
export const useOnCard = (): boolean => Boolean(inject(onCardKey, undefined))

/** True on cards that open a page: they show the beginning of long texts, and nothing on them may compete with their link. */
export const useOnLink = (): boolean => Boolean(inject(onCardKey, undefined)?.opens)
