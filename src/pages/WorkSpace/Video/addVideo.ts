/*
 * Makes the device area's form the page that `pages.form` in area.ts names.
 */
import { devices } from './area'

export default devices.form
