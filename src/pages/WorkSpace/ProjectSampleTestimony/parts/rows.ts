/** What a detail says of both stages of a sample. */
import { type Sample, sample } from '@/entities/sample'
import { type Fact, long } from '@/shapes/blocks/blocks'

const told = (label: string, field: keyof Sample & string): Fact<Sample> => [label, record => sample.show(record, field) || '--']
const numbered = (label: string, field: 'SamplingRecord' | 'InspectionRecord'): Fact<Sample> =>
  long(label, record => record[field].map((line, i) => `${i + 1}. ${line}`).join('\n'))

export const taken: Fact<Sample>[] = [
  told('工程名称', 'Name'),
  told('样品名称', 'SampleName'),
  told('工程部位', 'EngineeringSite'),
  told('取样数量', 'SampleNumber'),
  told('取样地点', 'SamplingLocation'),
  numbered('见证取样记录', 'SamplingRecord'),
  told('取样人', 'Sampler'),
  told('见证人', 'SampleWitness'),
  told('取样日期', 'SamplingDate'),
  told('施工单位', 'ConstructionUnit'),
  told('监理单位', 'SupervisingUnit')
]

export const sent: Fact<Sample>[] = [
  told('送样人', 'SendSamplePerson'),
  told('送样见证人', 'SendSampleWitness'),
  told('送样日期', 'SendSampleDate'),
  numbered('见证送检记录', 'InspectionRecord')
]
