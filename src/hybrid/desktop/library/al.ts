/** All that opens a window of the client. The page draws them with <Presented> and <Dialogs> of the runtime. */
import { dialogs } from './dialogs'
import { frames } from './frames'
import { popover } from './popover'
import { previews } from './preview'
import { RoleMenu } from './rights'
import { UploadFile, UploadFileUrl } from './uploads'

export const Al = { ...dialogs, ...frames, ...previews, popover, UploadFile, UploadFileUrl, RoleMenu }
