/** A stored file, as in the response to an upload and in the lists of records. */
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
