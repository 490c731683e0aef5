/** All that opens a window of the client. */
import { dialogs } from './dialogs'
import { frames } from './frames'
import { popover } from './popover'
import { previews } from './preview'
import { RoleMenu } from './rights'
import { UploadFile, UploadFileUrl } from './uploads'

export const Al = { ...dialogs, ...frames, ...previews, popover, UploadFile, UploadFileUrl, RoleMenu }
