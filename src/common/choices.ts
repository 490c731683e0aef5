import { lines } from '@/entities/codecs'
import { orzSetting } from '@/store/keys'

/** What the organisation has laid down to choose from in its forms, by the key of the setting. */
export const choicesOf = (key: string): string[] => lines.read(orzSetting.value.findLast(({ Key }) => Key === key)?.Value)
