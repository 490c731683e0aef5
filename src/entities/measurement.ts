import { dateTime, day, flag, number, rows, share, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** An inspection of built work, with the pass rate that the server computes. */
export const measurement = defineEntity('ProjectActualMeasurement', {
  GeneralUnit: text,
  SubcontractUnit: text,
  ConstructionPhase: text,
  ConstructionUnitUser: text,
  SupervisionUnit: text,
  SupervisionUnitUser: text,
  ConstructionArea: text,
  CheckSize: text,
  PartyAUser: text,
  CheckUserName: text,
  CheckDateTime: day,
  PassRate: share()
})

/** An item of an inspection: either measured against a design value or judged by eye. */
export const checkItem = defineEntity('ProjectActualMeasurementItem', {
  ProjectActualMeasurement_ID: text,
  Name: text,
  Specification: text,
  /** 0 measured, 1 judged by eye, negative if undecided. */
  ValueType: number,
  MinValue: number,
  MaxValue: number,
  CheckCriteria: text,
  StandardValue: number,
  ProjectActualMeasurementRecoreds: rows(
    { ID: text, Value: number, Deviation: number, IsQualified: flag, Remark: text, CreatedTime: dateTime, disabled: flag },
    'list'
  )
})
export type CheckItem = RecordOf<typeof checkItem.fields>
export type Reading = CheckItem['ProjectActualMeasurementRecoreds'][number]

export const checkWays = ['定量分析', '定性分析'] as const
export const isMeasured = ({ ValueType }: Partial<CheckItem>): boolean => ValueType === 0

const round = (value: number): number => Number(value.toFixed(2))
/** The user enters either the measured value or its deviation. With a design value, the other one follows. */
export const deviationOf = (value: number, design: number): number => round(value - design)
export const measuredOf = (deviation: number, design: number): number => round(design + deviation)

/** Whether a deviation lies within the limits, which are inclusive. Without limits nothing passes. */
export const passes = (deviation: number, { MinValue, MaxValue }: Partial<CheckItem>): boolean =>
  MinValue !== undefined && MaxValue !== undefined && MinValue <= deviation && deviation <= MaxValue

/** Returns a reading with the deviation and the verdict that follow from its item. Without a measured value both are as entered. */
export function judged<R extends Partial<Reading>>(reading: R, item: Partial<CheckItem>): R {
  if (!isMeasured(item)) return reading
  const { Value, Deviation: entered = 0 } = reading
  const Deviation = item.StandardValue && typeof Value === 'number' ? deviationOf(Value, item.StandardValue) : entered
  return { ...reading, Deviation, IsQualified: passes(Deviation, item) }
}

/** The share of readings that pass, from 0 to 1. */
export function passRate({ ProjectActualMeasurementRecoreds: readings }: CheckItem): number {
  return readings.length ? readings.filter(({ IsQualified }) => IsQualified).length / readings.length : 0
}
export const percentOf = (rate: unknown): string => (100 * (Number(rate) || 0)).toFixed(2)
/** The position of a deviation on a scale with its limits at 20% and 80%. */
export function placeOf(deviation: number, { MinValue = 0, MaxValue = 0 }: Pick<CheckItem, 'MinValue' | 'MaxValue'>): string {
  const share = MaxValue === MinValue ? 0.5 : (deviation - MinValue) / (MaxValue - MinValue)
  return `${Math.min(100, Math.max(0, 20 + 60 * share))}%`
}
/** Returns a deviation with its sign, or "--" for a limit that isn't set. */
export const signed = (value?: number): string => (value === undefined ? '--' : `${value > 0 ? '+' : ''}${value}`.replace('-', '−'))
