/** What a field holds that takes any of some entries. Older records join them with commas. */
export function chosenOf(value: unknown): (string | number)[] {
  if (Array.isArray(value)) return value
  const text = String(value ?? '')
  return text && text !== '[]' ? text.split(',') : []
}
