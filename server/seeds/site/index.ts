/** What the people on a building site write down, day by day. */
import { siteAcceptances } from './acceptances'
import { assessments } from './assessments'
import { cameras } from './devices'
import { dynamics } from './dynamics'
import { teamEducation } from './education'
import { exitWitnesses } from './exits'
import { hazardSources } from './hazards'
import { inspectionPoints } from './inspections'
import { issues } from './issues'
import { trackedMaterials } from './materials'
import { measurements } from './measurements'
import { qualityNotices, safetyNotices } from './notices'
import { parallelTesting } from './parallelTesting'
import { patrols } from './patrols'
import { safetyFunds } from './safetyFunds'
import { samplings } from './samples'
import { sideStations } from './sideStations'
import { projectStamps, qrPages } from './stamps'
import { certifiedWorkers } from './workers'

/**
 * Importing a kind of record is not enough: it must also stand in this list to be part of
 * siteRecords. One module can provide several entries, as ./notices does with safetyNotices and
 * qualityNotices, and ./stamps with projectStamps and qrPages. The entries are grouped by subject,
 * while the imports above follow the names of their modules, so a new kind has a different place
 * in each.
 */
export const siteRecords = [
  dynamics,
  cameras,
  projectStamps,
  qrPages,
  measurements,
  trackedMaterials,

  // Quality and safety
  hazardSources,
  issues,
  safetyNotices,
  qualityNotices,
  inspectionPoints,
  assessments,
  teamEducation,
  safetyFunds,
  certifiedWorkers,

  // Supervision
  sideStations,
  parallelTesting,
  siteAcceptances,
  samplings,
  patrols,
  exitWitnesses
]
