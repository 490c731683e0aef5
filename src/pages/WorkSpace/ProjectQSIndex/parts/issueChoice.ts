/** What the list of issues is filtered by. */
export interface IssueChoice {
  type?: string | null
  /** The hazard's ID. */
  hazard?: string | null
}
