/** What can be done with files, under the client's name for it. */
import { DeleteFileExtensions, downloadFile, exportFile, GetFileExtensions, jsReadFiles, SizeChange } from './files'
import { FileList } from './preview'

export const OnFile = { SizeChange, GetFileExtensions, DeleteFileExtensions, downloadFile, exportFile, jsReadFiles, FileList }
