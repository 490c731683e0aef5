/*
 * Hands the list page the list built from the news area.
 */
import { projectNews } from './area'

export default projectNews.list
