/*
 * Hands the detail page the detail built from the news area.
 */
import { projectNews } from './area'

export default projectNews.detail
