/*
 * Sets up the areas for six kinds of site supervision records, each with its own table, fields,
 * archiving and an approval with a summary. Four of them differ only in these values, so one
 * helper builds them. Side stations add a list of labels, and samples replace the usual PUT so
 * that a sample can be edited during its approval, with a check before saving for the fields under
 * decision.
 */
import { acceptance, acceptanceSummary } from '@/entities/acceptance'
import { lines } from '@/entities/codecs'
import type { Entity, RecordOf } from '@/entities/entity'
import { exitWitness, exitWitnessSummary } from '@/entities/exitWitness'
import { parallelTesting, parallelTestingSummary } from '@/entities/parallelTesting'
import { sample, sampleSummary } from '@/entities/sample'
import { sideStation, sideStationSummary } from '@/entities/sideStation'
import { readSummary, type SummaryField } from '@/entities/summary'
import { visit, visitSummary } from '@/entities/visit'
import { archiving } from '../../archive'
import { area, duringApproval } from '../../area'
import { table } from '../../rows'
import { isChanged } from '../../saving'
import { mustNotBePending } from '../../workflow/records'

const stations = table(sideStation.name)

const sideStations = area(stations, {
  approval: { as: ['ProjectSideStations'], summary: readSummary(sideStation, sideStationSummary) },
  fields: sideStation.fields,
  uses: archiving,
  actions: {
    /** The labels that the project has used so far. */
    'GET GetLabels': ({ scope }) => [...new Set(stations.all(scope).flatMap(({ Label }) => lines.read(Label)))]
  }
})

const samples = table(sample.name)
/** The fields about the taking of a sample, which its approvers decide about. Sending it for testing doesn't wait for them. */
const sampling = [
  ...(['Code', 'Name', 'SampleName', 'EngineeringSite', 'SampleNumber', 'SamplingLocation', 'Sampler', 'SampleWitness'] as const),
  ...(['SamplingDate', 'ConstructionUnit', 'SupervisingUnit', 'SamplingRecord', 'AnnexFile'] as const)
]
const sampleArea = area(samples, {
  fields: sample.fields,
  approval: { as: ['ProjectSampleTestimonies'], summary: readSummary(sample, sampleSummary) },
  uses: archiving,
  // The PUT below also runs during an approval, so this check guards what is being decided. A
  // changed `SampleNumber` is checked against a pending approval, a change outside `sampling`
  // isn't. A new sample has no `old` and skips the check.
  beforeSave(edited, _, old) {
    if (old && isChanged(sample, sampling, old, edited)) mustNotBePending(samples, old)
    return undefined
  },
  actions: { 'PUT {ID}': duringApproval(({ record, change }) => change(record)) }
})

/**
 * `F` ties the summary to the record type of the same entity.
 */
const recordArea = <F>(entity: Entity<F>, as: string, summary: readonly SummaryField<RecordOf<F>>[]) =>
  area(table(entity.name), { fields: entity.fields, approval: { as: [as], summary: readSummary(entity, summary) }, uses: archiving })

/** Records of site supervision. */
export default [
  sideStations,
  sampleArea,
  recordArea(parallelTesting, 'ProjectParallelTestings', parallelTestingSummary),
  recordArea(acceptance, 'ProjectAcceptances', acceptanceSummary),
  recordArea(visit, 'ProjectVisits', visitSummary),
  recordArea(exitWitness, 'ProjectExitWitnesses', exitWitnessSummary)
]
