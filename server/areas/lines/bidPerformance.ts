/** Fees of the people on a tender, by the rates that hold for it. */
import { area, service } from '../../area'
import { type Row, table } from '../../rows'

interface Rated extends Row {
  OrzBidPerformanceVersion_ID: string
}

const performances = table<Rated>('BidProjectPerformance')
const versions = table<Rated>('BidPerformanceVersion')

export default [
  area(performances, {
    readOnly: true,
    visible: ({ OrzBidPerformanceVersion_ID }, { query }) => OrzBidPerformanceVersion_ID === query('OrzBidPerformanceVersion_ID')
  }),
  service('BidProjectPerformance', {
    'GET GetProjectBidPerformanceVersion': ({ scope }) => versions.all(scope)[0]?.OrzBidPerformanceVersion_ID
  })
]
