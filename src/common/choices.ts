import { lines } from '@/entities/codecs'
import { orzSetting } from '@/store/keys'

/** The options that the organisation has set up for a form field, by the key of the setting. */
export const choicesOf = (key: string): string[] => lines.read(orzSetting.value.findLast(({ Key }) => Key === key)?.Value)
