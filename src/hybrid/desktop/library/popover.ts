import { openDialog } from '@/runtime/present'
import PopoverWindow from './windows/PopoverWindow.vue'

/** Explains an element beside it, by default with the words of its attributes `remark-title` and `richRemark`. */
export const popover = (
  anchor: Element,
  title = anchor.getAttribute('remark-title') ?? '',
  text = anchor.getAttribute('remark') ?? ''
): Promise<unknown> => openDialog(PopoverWindow, { anchor, title, text })
