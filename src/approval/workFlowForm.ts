/** The interface between the page of an approval and its custom form. */

/** Selects the form that `<WorkFlowForm>` shows, and the part that the user can edit. */
export interface WorkFlowFormOptions {
  /** The ID of the form, and of its organisation. */
  ID: string
  ProjectID: string
  SystemWorkFlowTemplate_ID: string
  title?: string
  /** Missing for a new form. */
  pageType?: 'view'
  /** For a stored form: the ID of its row, and of the part that the user's task fills in. */
  PrimaryKeyValue?: string
  SysCustomizeTable_ID?: string | null
}

/** What a decision names as its `SeenState` at a step that fills in a part. Other servers than the local one may have no revisions. */
export interface StoredPart {
  Revision?: string
}

/** The methods that `<WorkFlowForm>` exposes. */
export interface ShownForm {
  /** Whether the page shows the form. Otherwise, it is loaded, and the user is told to read it first. */
  isShown(): Promise<boolean>
  /**
   * Validates and saves the part for the user's task, after switching to its tab. Resolves to the stored part, to `true` if the task has
   * none, or to `false` if the approval can't continue. Reports errors to the user itself.
   */
  save(): Promise<StoredPart | boolean>
}
