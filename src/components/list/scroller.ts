/** What scrolls an element: the nearest one around it that may, else the whole document. */
export function scrollerOf(element: Element | null | undefined): HTMLElement {
  const around = element?.parentElement
  if (!around) return document.documentElement
  return /auto|scroll/.test(getComputedStyle(around).overflowY) ? around : scrollerOf(around)
}
