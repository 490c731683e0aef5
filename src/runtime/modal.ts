/** Makes open dialogs modal for screen readers and keyboards too: they get a name and the focus, and what lies behind them is inert. */

/** The open modal dialogs, the top one last. */
const open: HTMLElement[] = []
let background: HTMLElement[] = []

/** What the user has tapped last, which is what opens a dialog. Phones don't always focus it. */
let tapped: Element | null = null
addEventListener(
  'click',
  ({ target }) => {
    tapped = target instanceof Element ? target.closest('button, a, [role]') : null
  },
  true
)

const isBehind = (element: Element): element is HTMLElement =>
  element instanceof HTMLElement && !element.inert && !element.matches('.van-overlay, .van-toast')

const layerOf = (element: Element): number => Number(getComputedStyle(element).zIndex)
/** The bar of the picture viewer stands above the pictures, which the library shows in a dialog. */
const isAbove = (element: Element, dialog: Element): boolean => layerOf(element) > layerOf(dialog)

/** The elements around a dialog that the user can't reach while it is open. A dialog outside the pages covers all of them. */
function behind(dialog: HTMLElement): HTMLElement[] {
  const page = dialog.closest('.page')
  if (!page) return [...dialog.ownerDocument.querySelectorAll('.page, body > [role=dialog]')].filter(one => one !== dialog).filter(isBehind)
  const found: HTMLElement[] = []
  for (let inner: Element = dialog; inner !== page && inner.parentElement; inner = inner.parentElement)
    found.push(...[...inner.parentElement.children].filter(one => one !== inner && !isAbove(one, inner)).filter(isBehind))
  return found
}

function update(): void {
  // Pages under the current one stay inert.
  for (const element of background) element.inert = element.matches('.under')
  const top = open.at(-1)
  background = top ? behind(top) : []
  for (const element of background) element.inert = true
}

const title = 'h1, h2, h3, .van-picker__title, .van-dialog__header, .van-action-sheet__description, .van-dialog__message'

function addNames(dialog: HTMLElement): void {
  const overlay = dialog.previousElementSibling
  if (overlay?.matches('.van-overlay[role=button]')) overlay.setAttribute('aria-label', '关闭')
  dialog.querySelector('.van-popup__close-icon')?.setAttribute('aria-label', '关闭')
  // The library puts the title's text there instead of an ID.
  dialog.removeAttribute('aria-labelledby')
  const name = dialog.querySelector(title)?.textContent?.trim() || tapped?.getAttribute('aria-label') || tapped?.textContent?.trim()
  if (name && !dialog.hasAttribute('aria-label')) dialog.setAttribute('aria-label', name)
}

/** Call it when a dialog is visible. Returns a function to call when it closes, which returns the focus to where it was. */
export function enterDialog(dialog: HTMLElement, isModal: boolean): () => void {
  addNames(dialog)
  if (!isModal) return () => {}
  const { ownerDocument } = dialog
  const before = ownerDocument.activeElement
  if (!dialog.contains(before)) dialog.focus({ preventScroll: true })
  open.push(dialog)
  update()
  return () => {
    open.splice(open.indexOf(dialog), 1)
    update()
    const { activeElement } = ownerDocument
    const isLost = !activeElement || activeElement === ownerDocument.body || dialog.contains(activeElement)
    // Focusing a text field would open the phone's keyboard.
    if (isLost && before instanceof HTMLElement && !before.matches('input, textarea')) before.focus({ preventScroll: true })
  }
}
