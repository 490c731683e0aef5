/** Makes open dialogs modal for screen readers and keyboards too: they get a name and the focus, and what lies behind them is inert. */

import { nextTick } from 'vue'

/** The open modal dialogs, the top one last. */
const open: HTMLElement[] = []
let background: HTMLElement[] = []

/**
 * The element that was tapped last, which has usually opened the dialog. Phones don't always focus it. Its page can be released meanwhile.
 */
let tapped: WeakRef<Element> | undefined
addEventListener(
  'click',
  ({ target }) => {
    const element = target instanceof Element && target.closest('button, a, [role]')
    tapped = element ? new WeakRef(element) : undefined
  },
  true
)

const zIndex = (element: Element): number => Number(getComputedStyle(element).zIndex) || 0

/** Returns the siblings of an element and of its ancestors, up to the page. */
function siblingsWithin(page: Element, element: Element): Element[] {
  const { parentElement } = element
  if (element === page || !parentElement) return []
  return [...[...parentElement.children].filter(sibling => sibling !== element), ...siblingsWithin(page, parentElement)]
}

/** Returns the elements that the user can't reach while a dialog is open. A dialog outside the pages covers all of them. */
function elementsBehind(dialog: HTMLElement): HTMLElement[] {
  const page = dialog.closest('.pane, .page')
  const others = page ? siblingsWithin(page, dialog) : [...dialog.ownerDocument.querySelectorAll('.page, body > [role=dialog]')]
  // A filter's sheet leaves the navigation bar in front, whose button closes it.
  return others.filter(
    (one): one is HTMLElement =>
      one instanceof HTMLElement &&
      one !== dialog &&
      !one.inert &&
      !one.matches('.van-overlay, .van-toast') &&
      zIndex(one) <= zIndex(dialog)
  )
}

function update(): void {
  // Pages under the current one stay inert.
  for (const element of background) element.inert = element.matches('.under')
  const top = open.at(-1)
  background = top ? elementsBehind(top) : []
  for (const element of background) element.inert = true
}

const title = 'h1, h2, h3, .van-picker__title, .van-dialog__header, .van-action-sheet__description, .van-dialog__message'

function addNames(dialog: HTMLElement, isModal: boolean): void {
  dialog.querySelector('.van-popup__close-icon')?.setAttribute('aria-label', '关闭')
  const overlay = dialog.previousElementSibling
  if (overlay?.matches('.van-overlay[role=button]')) {
    // Where the user has another button to close it, the overlay needn't be one.
    if (!isModal || dialog.querySelector('[aria-label=关闭]')) for (const name of ['role', 'tabindex']) overlay.removeAttribute(name)
    else overlay.setAttribute('aria-label', '关闭')
  }
  // The library puts the title's text there instead of an ID.
  dialog.removeAttribute('aria-labelledby')
  const opener = tapped?.deref()
  const name = dialog.querySelector(title)?.textContent?.trim() || opener?.getAttribute('aria-label') || opener?.textContent?.trim()
  if (name && !dialog.hasAttribute('aria-label')) dialog.setAttribute('aria-label', name)
}

/**
 * Focuses the current page if the focused element has disappeared, such as a button after its action. Otherwise, screen readers would lose
 * their place.
 */
export async function restoreFocus(): Promise<void> {
  await nextTick()
  if (document.activeElement === document.body) document.querySelector<HTMLElement>('.page:not(.under)')?.focus({ preventScroll: true })
}

/** Call it when a dialog is visible. Returns a function to call when it closes, which returns the focus to where it was. */
export function enterDialog(dialog: HTMLElement, isModal: boolean): () => void {
  addNames(dialog, isModal)
  if (!isModal) return () => {}
  const { ownerDocument } = dialog
  const before = ownerDocument.activeElement
  if (!dialog.contains(before)) dialog.focus({ preventScroll: true })
  open.push(dialog)
  update()
  // The library sets the z-index of a dialog one tick after it first opens.
  void nextTick(update)
  return () => {
    open.splice(open.indexOf(dialog), 1)
    update()
    const { activeElement } = ownerDocument
    const isLost = !activeElement || activeElement === ownerDocument.body || dialog.contains(activeElement)
    // Focusing a text field would open the phone's keyboard.
    if (isLost && before instanceof HTMLElement && !before.matches('input, textarea')) before.focus({ preventScroll: true })
    void restoreFocus()
  }
}
