/*
 * Builds the page with the shared registration factory, passing just its title.
 */
import { registration } from '../../parts/registration'

export default registration('报名情况')
