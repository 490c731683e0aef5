import { acceptance } from '@/entities/acceptance'
import { lines } from '@/entities/codecs'
import { exitWitness } from '@/entities/exitWitness'
import { parallelTesting } from '@/entities/parallelTesting'
import { sample } from '@/entities/sample'
import { sideStation } from '@/entities/sideStation'
import { visit } from '@/entities/visit'
import { archiving } from '../../archive'
import { area } from '../../area'
import { table } from '../../rows'

const stations = table(sideStation.name)

const sideStations = area(stations, {
  approval: { as: ['ProjectSideStations'] },
  fields: sideStation.fields,
  computed: archiving.computed,
  actions: {
    ...archiving.actions,
    /** The labels that the project has used so far. */
    'GET GetLabels': ({ scope }) => [...new Set(stations.all(scope).flatMap(({ Label }) => lines.read(Label)))]
  }
})

const kinds = [
  ['ProjectParallelTestings', parallelTesting],
  ['ProjectAcceptances', acceptance],
  ['ProjectSampleTestimonies', sample],
  ['ProjectVisits', visit],
  ['ProjectExitWitnesses', exitWitness]
] as const
const others = kinds.map(([as, { name, fields }]) => area(table(name), { fields, approval: { as: [as] }, ...archiving }))

/** Records of site supervision. */
export default [sideStations, ...others]
