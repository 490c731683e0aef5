/** Where a record belongs: a project, a tender in it, the office, or the process costs of one of the office's projects. */
export type Kind = 'project' | 'tender' | 'office' | 'cost'
