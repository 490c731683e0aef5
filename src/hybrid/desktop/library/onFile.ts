/** File functions, under the client's names for them. */
import { DeleteFileExtensions, downloadFile, exportFile, GetFileExtensions, jsReadFiles, SizeChange } from './files'
import { FileList } from './preview'

export const OnFile = { SizeChange, GetFileExtensions, DeleteFileExtensions, downloadFile, exportFile, jsReadFiles, FileList }
