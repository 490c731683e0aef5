/** Settings of the organisation for its projects and its staff. */
import { area, plainAreas } from '../../area'
import { type Row, table } from '../../rows'

export default [
  ...plainAreas('OrzActualMeasurement OrzActualMeasurementVersion OrzProblemHandling OrzSchedulingPlan', { readOnly: true }),
  // Forms request only settings that aren't hidden.
  area(table<Row & { IsHide?: boolean }>('OrzSetting'), { readOnly: true, computed: { IsHide: ({ IsHide }) => IsHide ?? false } })
]
