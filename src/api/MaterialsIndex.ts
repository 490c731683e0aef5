/** The delivery of materials. */
import { get, listOf, named, post, putAction, rows } from './endpoint'

export const GetMaterialTracking = get.apart('/api/Pro/{ProjectInfo_ID}/MaterialTracking', rows)
export const GetMaterialTrackingTemplate = get.bare('/api/Pro/{ProjectInfo_ID}/MaterialTrackingTemplate', named)
export const GetProjectMaterialTrackingRecord = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectMaterialTrackingRecord', rows)

export const PutMultiNextState = putAction.apart('/api/Pro/{ProjectInfo_ID}/MaterialTracking/MultiNextState')
export const GetTrackingDtata = post.apart('/api/Pro/{ProjectInfo_ID}/MaterialTracking/GetTrackingDtata', rows)
export const GetMaterialTrackingSummary = post.apart(
  '/api/Pro/{ProjectInfo_ID}/MaterialTracking/Summary',
  listOf<{ StateID: string; StateName: string; Color: string; Num: number }>()
)
/** The number of elements in a state. Line and column charts have one entry for each category, with the counts of its states. */
export interface StateCount {
  StateName: string
  Num: number
  /** For a ring chart. */
  Percent?: number
  /** For line and column charts: one of these is the category. */
  Week?: string
  Month?: string
  RoleName?: string
  UserName?: string
  Data?: StateCount[]
}
/** `chartType`: PieChart, LineChartofWeek or LineChartofMonth. */
export const GetChart = post('/api/Pro/{ProjectInfo_ID}/MaterialTracking/{chartType}', listOf<StateCount>())
