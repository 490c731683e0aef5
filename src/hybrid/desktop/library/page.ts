/** Helpers for page elements: checkboxes, missing images, and scrolling lists. */

/** Returns the checkboxes of a group. */
const boxes = (group: string, state = ''): HTMLInputElement[] => [
  ...document.querySelectorAll<HTMLInputElement>(`input[name="${CSS.escape(group)}"]${state}`)
]
/** Returns the values of the ticked checkboxes of a group. */
export const ticked = (group: string): string[] => boxes(group, ':checked').map(({ value }) => value)
/** Whether all checkboxes of a group are ticked, or none. */
export const isSelAll = (group: string): boolean => [0, boxes(group).length].includes(ticked(group).length)

const instead = (address: string) => (picture: HTMLImageElement) => {
  // Prevents an endless loop if the placeholder is missing, too.
  picture.onerror = null
  picture.src = address
}
/** Shows a placeholder in a picture that couldn't be loaded. */
export const OnImgError = instead('/img/errorImg.png')
/** Shows the placeholder for people in a picture that couldn't be loaded. */
export const errorImg = instead('/img/头像1.png')
/** Shows a placeholder for every picture of the page that can't be loaded. */
export function OnImgError1(): void {
  for (const picture of document.images) picture.onerror = () => OnImgError(picture)
}

/** Scrolls lists to their end, after the page has rendered new entries. */
export function scrollBottom(list: string): void {
  setTimeout(() => {
    for (const element of document.querySelectorAll(list)) element.scrollTop = element.scrollHeight
  })
}
