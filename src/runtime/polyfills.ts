/** Polyfills for the web views of older phones: iOS 15, and Chromium from version 99. Imported first. */

const lists = {
  toReversed(this: unknown[]) {
    return [...this].reverse()
  },
  toSorted(this: unknown[], compare?: (a: unknown, b: unknown) => number) {
    return [...this].sort(compare)
  },
  // The arguments stay a list because `splice(1)` removes everything from index 1, but `splice(1,
  // undefined)` removes nothing.
  toSpliced(this: unknown[], ...given: [from: number, amount: number, ...added: unknown[]]) {
    const copy = [...this]
    copy.splice(...given)
    return copy
  }
}
// Properties defined this way aren't enumerable, so `for...in` over an array doesn't list them, as
// it would after a plain assignment.
for (const [name, value] of Object.entries(lists))
  if (!(name in Array.prototype)) Object.defineProperty(Array.prototype, name, { value, configurable: true, writable: true })

URL.canParse ??= (text, base) => {
  try {
    return Boolean(new URL(text, base))
  } catch {
    return false
  }
}

AbortSignal.prototype.throwIfAborted ??= function (this: AbortSignal) {
  if (this.aborted) throw this.reason
}
