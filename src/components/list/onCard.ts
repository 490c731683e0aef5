/** Tells components whether they are on a card of a list, where they are smaller and don't compete with the card's own link. */
import { type InjectionKey, inject, provide } from 'vue'

const onCardKey: InjectionKey<boolean> = Symbol('on a card')

/** Called by lists. Applies to all components on their cards. */
export const provideOnCard = (): void => provide(onCardKey, true)
export const useOnCard = (): boolean => inject(onCardKey, false)
