/** Returns the element that scrolls another one: its nearest scrollable ancestor, otherwise the document. */
export function scrollerOf(element: Element | null | undefined): HTMLElement {
  const around = element?.parentElement
  if (!around) return document.documentElement
  return /auto|scroll/.test(getComputedStyle(around).overflowY) ? around : scrollerOf(around)
}
