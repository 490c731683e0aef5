/** Makes tabs, buttons and checkboxes of the component library usable with a keyboard and a screen reader. */
import { closeTopOverlay, currentPage } from './pages'

/** The elements that the Tab key reaches. */
const stops = 'a[href], button, input, textarea, [tabindex="0"]'
const isOpen = (element: HTMLElement) => element.getClientRects().length > 0 && !element.matches(':disabled, [inert] *')

/** Keeps the focus in the top dialog when Tab is pressed. */
function stayInDialog(event: KeyboardEvent): void {
  const dialog = [...document.querySelectorAll<HTMLElement>('[role=dialog]')].filter(isOpen).at(-1)
  if (!dialog) return
  const inside = [...dialog.querySelectorAll<HTMLElement>(stops)].filter(isOpen)
  const isBackwards = event.shiftKey
  const [start, end] = isBackwards ? [inside.at(-1), inside[0]] : [inside[0], inside.at(-1)]
  const { activeElement } = document
  const isLeaving = !dialog.contains(activeElement) || activeElement === end || (isBackwards && activeElement === dialog)
  if (!isLeaving) return
  event.preventDefault()
  start?.focus()
}

function turnTab(tab: HTMLElement, by: number): void {
  const tabs = [...(tab.closest('[role=tablist]')?.querySelectorAll<HTMLElement>('[role=tab]') ?? [])]
  const next = tabs[tabs.indexOf(tab) + by]
  next?.focus()
  next?.click()
}

/** Selects a neighbour of the selected option. */
function turnWheel(wheel: HTMLElement, by: number): void {
  const options = wheel.querySelectorAll('li')
  options[Number(wheel.getAttribute('aria-valuenow')) - 1 + by]?.click()
}

function handleKey(event: KeyboardEvent): void {
  const { key, target } = event
  if (event.defaultPrevented || !(target instanceof HTMLElement)) return
  const role = target.getAttribute('role')
  const isCustomControl = !!role && role !== 'dialog' && !target.matches('a, button, input, textarea')
  if (key === 'Tab') stayInDialog(event)
  else if (role === 'tab' && key === 'ArrowLeft') turnTab(target, -1)
  else if (role === 'tab' && key === 'ArrowRight') turnTab(target, 1)
  else if (role === 'spinbutton' && (key === 'ArrowUp' || key === 'ArrowDown')) {
    event.preventDefault()
    turnWheel(target, key === 'ArrowUp' ? 1 : -1)
  } else if (isCustomControl && (key === 'Enter' || key === ' ')) {
    event.preventDefault()
    target.click()
  }
}

/** Closes the top overlay, like the back key. Runs before the handler of the library, which only knows its dialogs. */
function handleEscape(event: KeyboardEvent): void {
  if (event.key === 'Escape' && !event.isComposing && closeTopOverlay(currentPage())) event.stopPropagation()
}

/** The Tab key scrolls to the actions behind a card. When it leaves them, the card scrolls back. */
function showCard({ target }: FocusEvent): void {
  const cell = target instanceof Element && target.closest('.van-swipe-cell')
  if (cell) cell.scrollLeft = 0
}

export function enableKeyboardNavigation(): void {
  document.addEventListener('keydown', handleKey)
  document.addEventListener('keydown', handleEscape, true)
  document.addEventListener('focusout', showCard)
}
