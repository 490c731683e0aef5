/** Helpers for files, with the client's function names. */
import { DeleteFileExtensions, downloadFile, exportFile, GetFileExtensions, jsReadFiles, SizeChange } from './files'
import { FileList } from './preview'

/** Helpers for files. */
export const OnFile = {
  /** Returns a file size such as "1.5MB"; empty for an empty file. */
  SizeChange,
  /** Returns the suffix of a file name with its point, such as ".pdf". */
  GetFileExtensions,
  /** Returns a file name without its suffix. */
  DeleteFileExtensions,
  /** Downloads the file at a URL, without leaving the page. */
  downloadFile,
  /** Saves data as a file. */
  exportFile,
  /** Reads the first of some chosen files: a text as it is, a picture as a data URL. */
  jsReadFiles,
  /** Shows the files of a record in a window, where they can be opened. */
  FileList
}
