/*
 * Uses the shared Blank component as this page.
 */
import Blank from '../parts/Blank.vue'

export default Blank
