/*
 * Mounts the timeline page through the same `start` as the model page.
 */
import { start } from './start'
import TimelinePage from './TimelinePage.vue'

void start(TimelinePage)
