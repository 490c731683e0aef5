import { openDialog } from '@/runtime/present'
import PopoverWindow from './windows/PopoverWindow.vue'

/** Shows a text beside an element, by default that of its attributes `remark-title` and `remark`. */
export const popover = (
  anchor: Element,
  title = anchor.getAttribute('remark-title') ?? '',
  text = anchor.getAttribute('remark') ?? ''
): Promise<unknown> => openDialog(PopoverWindow, { anchor, title, text })
