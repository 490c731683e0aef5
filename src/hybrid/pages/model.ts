/*
 * Mounts the model page through the shared `start`, which opens the session first.
 */
import ModelPage from './ModelPage.vue'
import { start } from './start'

void start(ModelPage)
