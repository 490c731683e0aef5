import { lines } from '@/entities/codecs'
import { orzSetting } from '@/store/keys'

/** Returns the options that the organisation has defined for a form field. `key` is the key of the setting. */
export const choicesOf = (key: string): string[] => lines.read(orzSetting.value.findLast(({ Key }) => Key === key)?.Value)
