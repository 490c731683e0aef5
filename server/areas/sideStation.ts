import { area } from '../area'
import { type Row, table } from '../rows'

interface SideStation extends Row {
  /** JSON text of a list of words. */
  Label?: string
}

const stations = table<SideStation>('ProjectSideStation')

export const sideStation = area(stations, {
  actions: {
    /** The labels that the project has used so far. */
    'GET GetLabels': ({ scope }) => [...new Set(stations.all(scope).flatMap(({ Label }): string[] => JSON.parse(Label || '[]')))]
  }
})
