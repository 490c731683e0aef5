/*
 * Hands the form page the form built from the news area.
 */
import { projectNews } from './area'

export default projectNews.form
