/** The rows of a sample's detail: its taking, and its sending for tests. */
import { numberLines } from '@/entities/codecs'
import { type Sample, sample } from '@/entities/sample'
import { type DisplayField, longField } from '@/shapes/blocks/blocks'

/**
 * Uses the entity's own conversion to text, so that people, units and dates need no handling here.
 * An empty result becomes dashes, and the row stays visible.
 */
const fact = (label: string, field: keyof Sample & string): DisplayField<Sample> => [label, record => sample.show(record, field) || '--']
/**
 * The field is limited to the two records that consist of lines, which are numbered and shown as a
 * long text.
 */
const linesOf = (label: string, field: 'SamplingRecord' | 'InspectionRecord'): DisplayField<Sample> =>
  longField(label, record => numberLines(record[field]))

/**
 * The area appends the rows of the approval states to these.
 */
export const samplingFacts: DisplayField<Sample>[] = [
  fact('编号', 'Code'),
  fact('工程名称', 'Name'),
  fact('工程部位', 'EngineeringSite'),
  fact('取样数量', 'SampleNumber'),
  fact('取样地点', 'SamplingLocation'),
  linesOf('见证取样记录', 'SamplingRecord'),
  fact('取样人', 'Sampler'),
  fact('见证人', 'SampleWitness'),
  fact('取样日期', 'SamplingDate'),
  fact('施工单位', 'ConstructionUnit'),
  fact('监理单位', 'SupervisingUnit')
]

/**
 * Shown only if `InspectionRecord` has at least one line, a condition that is set in the area.
 */
export const sendingFacts: DisplayField<Sample>[] = [
  fact('送样人', 'SendSamplePerson'),
  fact('送样见证人', 'SendSampleWitness'),
  fact('送样日期', 'SendSampleDate'),
  linesOf('见证送检记录', 'InspectionRecord')
]
