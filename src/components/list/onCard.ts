/** Cards of a list are read in passing: what stands on them is smaller than on the record's own page. */
import { type InjectionKey, inject, provide } from 'vue'

const onCardKey: InjectionKey<boolean> = Symbol('on a card')

/** Called by lists, for everything that their cards hold. */
export const provideOnCard = (): void => provide(onCardKey, true)
export const useOnCard = (): boolean => inject(onCardKey, false)
