/** A system message to the user. A tap opens its record. */
export interface SystemMessage {
  ID: string
  Title: string
  CreatedTime: string
  /** The project's ID, or the organisation's ID for a message that concerns no project. */
  ProjectInfo_ID: string
  ProjectName?: string
  Organization_ID?: string
  /** The business line; 0 is full-process consulting. */
  ProjectType?: number
  /** One of `messageTypes`. */
  MessageType?: number
  /** JSON text of the record's menu entry. */
  Module?: string | null
  /** JSON text with the IDs of the record and its approval. */
  ModuleInfo?: string | null
}

export const messageTypes = { approval: 1 } as const
