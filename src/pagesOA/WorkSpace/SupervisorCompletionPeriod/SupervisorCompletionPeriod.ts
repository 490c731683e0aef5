/*
 * Builds a phase page without a component, but with a function that returns 2.
 */
import { phase } from '../../parts/phases'

export default phase(undefined, () => 2)
