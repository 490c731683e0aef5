/*
 * Makes the area's form the page that `pages.form` in area.ts names.
 */
import { teamEducations } from './area'

export default teamEducations.form
