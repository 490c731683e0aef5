/** A message of the system to the user, which leads to what it is about. */
export interface SystemMessage {
  ID: string
  Title: string
  CreatedTime: string
  /** Of the organisation itself, where it is about none of its projects. */
  ProjectInfo_ID: string
  ProjectName?: string
  Organization_ID?: string
  /** The business line; 0 is full-process consulting. */
  ProjectType?: number
  /** One of `messageTypes`. */
  MessageType?: number
  /** JSON text of the menu entry under which the record stands. */
  Module?: string | null
  /** JSON text of the record, and of its approval. */
  ModuleInfo?: string | null
}

export const messageTypes = { approval: 1 } as const
