/** Dialogs and windows of the client. They are rendered by <Presented> and <Dialogs> of the runtime. */
import { dialogs } from './dialogs'
import { frames } from './frames'
import { popover } from './popover'
import { previews } from './preview'
import { RoleMenu } from './rights'
import { UploadFile, UploadFileUrl } from './uploads'

/** Dialogs and windows. Each returns a promise of the user's answer. */
export const Al = {
  ...dialogs,
  ...frames,
  ...previews,
  /** Shows a text beside an element, by default that of its attributes `remark-title` and `remark`. */
  popover,
  /** Lets the user upload files. `fn` receives each stored file, `allfn` all of them at the end. Their names have no suffix. */
  UploadFile,
  /** Lets the user upload files to another URL, and passes on its responses. */
  UploadFileUrl,
  /** Returns the user's rights in a menu of a project. */
  RoleMenu
}
