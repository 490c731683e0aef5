import type { Area } from '../area'
import { actionLog } from './actionLog'
import { calendar } from './calendar'
import { customers } from './customers'
import { documentAreas } from './documents'
import { dynamics } from './dynamics'
import { figures } from './figures'
import { issueAreas } from './issues'
import { members } from './members'
import { currentUser } from './menus'
import { systemNotice } from './notices'
import { orderedAreas } from './ordered'
import { plain } from './plain'
import { projectAreas } from './projects'
import { supervision } from './supervision'
import { system } from './system'
import { userRecord } from './users'

export const areas: Area[] = [
  ...plain,
  actionLog,
  calendar,
  currentUser,
  ...customers,
  ...documentAreas,
  ...dynamics,
  ...figures,
  ...issueAreas,
  ...members,
  ...orderedAreas,
  ...projectAreas,
  ...supervision,
  ...system,
  systemNotice,
  userRecord
]
