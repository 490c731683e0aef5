/** Helpers for parts of a page: checkboxes, missing pictures, and lists that scroll to new entries. */

/** The boxes of a group. */
const boxes = (group: string, state = ''): HTMLInputElement[] => [
  ...document.querySelectorAll<HTMLInputElement>(`input[name="${CSS.escape(group)}"]${state}`)
]
/** The values of the ticked ones. */
export const ticked = (group: string): string[] => boxes(group, ':checked').map(({ value }) => value)
/** Whether all of them are ticked, or none. */
export const isSelAll = (group: string): boolean => [0, boxes(group).length].includes(ticked(group).length)

const instead = (address: string) => (picture: HTMLImageElement) => {
  // One that is missing too would be asked for without end.
  picture.onerror = null
  picture.src = address
}
export const OnImgError = instead('/img/errorImg.png')
/** For people without a picture. */
export const errorImg = instead('/img/头像1.png')
/** For all pictures that are on the page now. */
export function OnImgError1(): void {
  for (const picture of document.images) picture.onerror = () => OnImgError(picture)
}

/** Shows the end of a list, named as styles name it, as soon as the page has drawn what was added. */
export const scrollBottom = (list: string) =>
  setTimeout(() => {
    for (const element of document.querySelectorAll(list)) element.scrollTop = element.scrollHeight
  })
