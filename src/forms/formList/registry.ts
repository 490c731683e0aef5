/** All field types by name. */
import { pickerKinds } from '@/forms/pickers/fields/kinds'
import { rowKinds } from '@/forms/rows/fields/kinds'
import { uploadKinds } from '@/forms/uploads/fields/kinds'
import { simpleKinds } from './fields/kinds'
import type { Kind } from './kind'

/**
 * A name found in several of these sets takes its entry from the last one spread, and unknown
 * names give undefined.
 */
export const kinds: Partial<Record<string, Kind>> = { ...simpleKinds, ...pickerKinds, ...uploadKinds, ...rowKinds }
