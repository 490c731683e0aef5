/** One stored file, as the server answers an upload and as records list it. */
export interface FileRecord {
  FileID: string
  FileName: string
  fileName?: string
  MD5Code?: string
  ContentType?: string
  /** With its dot: ".jpg". */
  Suffix: string
  /** In bytes. */
  Length?: number
  CreatedTime?: string
  CreatedUserInfo?: unknown
}
