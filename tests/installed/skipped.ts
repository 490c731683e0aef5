/** The browser tests that make no sense in the installed app, and why. */
import { beforeEach } from 'vitest'

const windows = 'a phone has one window'
const viewer = 'the viewer renders the same picture as in a browser'
const storage = 'the test changes the storage of a browser'
const lost = 'the test can only interrupt requests of a browser for models'
const skipped: Record<string, string> = {
  'the session survives a restart, and a logout keeps only the values that the next login needs': windows,
  'a new browser tab takes over the form of a closed one, but not that of an open one': windows,
  'after a logout in one browser tab, the next user finds nothing of the last one in any tab': windows,
  'the address of an online document shows it again, whatever another tab or phone has opened': windows,
  'on the first page, the back key closes overlays first, and asks before it leaves the app': 'Android closes the app itself',
  'if the session expires while a form is open, its input is still there after the next login': storage,
  'with a full browser storage, the login still works and shows a warning': storage,
  'after a login, no data of the previous user is left': storage,
  'a browser that may not use the camera explains it': 'the phone has its own scanner',
  'photos get the watermark that was set up for their project': storage,
  "elements that are hidden in the tree can't be tapped until they are shown again": viewer,
  'a saved view is restored exactly, also one that was saved after zooming': viewer,
  'on a bad connection, a short loss is made up for, and a longer one is reported with a button that tries again': lost,
  'a model that the schedule loads later is shown as of the selected day': lost
}

beforeEach(({ task, skip }) => skip(task.name in skipped, skipped[task.name]))
