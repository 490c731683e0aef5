/*
 * Serves the form for a contract below another one as this page.
 */
import { contractsBelow } from './area'

export default contractsBelow.form
