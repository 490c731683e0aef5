import { acceptance } from '@/entities/acceptance'
import { lines } from '@/entities/codecs'
import { exitWitness } from '@/entities/exitWitness'
import { parallelTesting } from '@/entities/parallelTesting'
import { sample } from '@/entities/sample'
import { sideStation } from '@/entities/sideStation'
import { visit } from '@/entities/visit'
import { archiving } from '../../archive'
import { area, duringApproval } from '../../area'
import { table } from '../../rows'
import { isChanged } from '../../saving'
import { mustNotBePending } from '../../workflow/records'

const stations = table(sideStation.name)

const sideStations = area(stations, {
  approval: { as: ['ProjectSideStations'] },
  fields: sideStation.fields,
  uses: archiving,
  actions: {
    /** The labels that the project has used so far. */
    'GET GetLabels': ({ scope }) => [...new Set(stations.all(scope).flatMap(({ Label }) => lines.read(Label)))]
  }
})

const kinds = [
  ['ProjectParallelTestings', parallelTesting],
  ['ProjectAcceptances', acceptance],
  ['ProjectVisits', visit],
  ['ProjectExitWitnesses', exitWitness]
] as const

const samples = table(sample.name)
/** The fields about the taking of a sample, which its approvers decide about. Sending it for testing doesn't wait for them. */
const sampling = [
  ...(['Code', 'Name', 'SampleName', 'EngineeringSite', 'SampleNumber', 'SamplingLocation', 'Sampler', 'SampleWitness'] as const),
  ...(['SamplingDate', 'ConstructionUnit', 'SupervisingUnit', 'SamplingRecord', 'AnnexFile'] as const)
]
const sampleArea = area(samples, {
  fields: sample.fields,
  approval: { as: ['ProjectSampleTestimonies'] },
  uses: archiving,
  beforeSave(edited, _, old) {
    if (old && isChanged(sample, sampling, old, edited)) mustNotBePending(samples, old)
    return undefined
  },
  actions: { 'PUT {ID}': duringApproval(({ record, change }) => change(record)) }
})

const others = kinds.map(([as, { name, fields }]) => area(table(name), { fields, approval: { as: [as] }, uses: archiving }))

/** Records of site supervision. */
export default [sideStations, sampleArea, ...others]
