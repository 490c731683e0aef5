/** Provides whether a component is on a card of a list, where it is smaller and must not compete with the link of the card. */
import { type InjectionKey, inject, provide } from 'vue'

const onCardKey: InjectionKey<boolean> = Symbol('on a card')

/** Called by lists. Applies to all components on their cards. */
export const provideOnCard = (): void => provide(onCardKey, true)
export const useOnCard = (): boolean => inject(onCardKey, false)
