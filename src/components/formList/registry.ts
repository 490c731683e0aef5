/** Every kind of field, by the name under which a form asks for it. */
import { pickerKinds } from '@/components/pickers/fields/kinds'
import { rowKinds } from '@/components/rows/fields/kinds'
import { uploadKinds } from '@/components/uploads/fields/kinds'
import { simpleKinds } from './fields/kinds'
import type { Kind } from './kind'

export const kinds: Partial<Record<string, Kind>> = { ...simpleKinds, ...pickerKinds, ...uploadKinds, ...rowKinds }
