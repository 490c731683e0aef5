/** A stored file, as in the response to an upload and in the lists of records. Older ones may lack some fields, or contain `null`. */
export interface FileRecord {
  FileID: string
  FileName: string
  fileName?: string
  MD5Code?: string
  ContentType?: string | null
  /** With its dot: ".jpg". */
  Suffix: string
  /** In bytes. */
  Length?: number | null
  CreatedTime?: string
  CreatedUserInfo?: unknown
}
