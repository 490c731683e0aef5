import type { Area } from '../area'
import { actionLog } from './actionLog'
import { assessmentAreas } from './assessments'
import { attendance } from './attendance'
import { calendar } from './calendar'
import { contractAreas } from './contracts'
import { customers } from './customers'
import { customTables } from './customTable'
import { documentAreas } from './documents'
import { dynamics } from './dynamics'
import { education } from './education'
import { figures } from './figures'
import { hazardAreas } from './hazards'
import { inspections } from './inspections'
import { issueAreas } from './issues'
import { members } from './members'
import { currentUser, officeProjectMenu } from './menus'
import { minutesArea } from './minutes'
import { systemNotice } from './notices'
import { orderedAreas } from './ordered'
import { paymentAreas } from './payments'
import { plain } from './plain'
import { projectAreas } from './projects'
import { rectifications } from './rectification'
import { safetyFunds } from './safetyFunds'
import { supervision } from './supervision'
import { system } from './system'
import { userRecord } from './users'
import { workflow } from './workflow'

export const areas: Area[] = [
  ...plain,
  actionLog,
  ...assessmentAreas,
  ...attendance,
  calendar,
  ...contractAreas,
  currentUser,
  ...customers,
  ...customTables,
  ...documentAreas,
  ...dynamics,
  education,
  ...figures,
  ...hazardAreas,
  inspections,
  ...issueAreas,
  ...members,
  minutesArea,
  officeProjectMenu,
  ...orderedAreas,
  ...paymentAreas,
  ...projectAreas,
  rectifications,
  safetyFunds,
  ...supervision,
  ...system,
  systemNotice,
  userRecord,
  ...workflow
]
