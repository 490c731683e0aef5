/** The types between the page of an approval and the designed form that it shows. */

/** Which form `<WorkFlowForm>` shows, and what of it the user's task fills in. */
export interface WorkFlowFormOptions {
  /** The form, and the organisation that designed it. */
  ID: string
  ProjectID: string
  SystemWorkFlowTemplate_ID: string
  title?: string
  /** Without it, a new form is filled in. */
  pageType?: 'view'
  /** Of a stored form: its row, and the part that the user's task fills in, if any. */
  PrimaryKeyValue?: string
  SysCustomizeTable_ID?: string | null
}

/** The methods that `<WorkFlowForm>` exposes. */
export interface ShownForm {
  /**
   * Checks and stores what the user's task fills in; shows that part first where another one is in sight.
   * Answers whether the approval may go on, so true as well where the task fills in nothing. Why not, the form has told.
   */
  save(): Promise<boolean>
}
