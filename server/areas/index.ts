import type { Area } from '../area'
import { calendar } from './calendar'
import { members } from './members'
import { currentUser } from './menus'
import { systemNotice } from './notices'
import { plain } from './plain'
import { projectInfo } from './projects'
import { sideStations } from './sideStation'
import { system } from './system'
import { userRecord } from './users'

export const areas: Area[] = [
  ...plain,
  calendar,
  currentUser,
  ...members,
  ...projectInfo,
  sideStations,
  ...system,
  systemNotice,
  userRecord
]
