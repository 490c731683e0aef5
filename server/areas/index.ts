import type { Area } from '../area'
import { calendar } from './calendar'
import { currentUser } from './currentUser'
import { members } from './members'
import { systemNotice } from './notices'
import { plain } from './plain'
import { projectInfo } from './projects'
import { sideStation } from './sideStation'
import { system } from './system'

/** An area that stands here replaces its plain form. */
export const areas: Area[] = [...plain, ...members, ...projectInfo, ...currentUser, ...system, systemNotice, calendar, sideStation]
