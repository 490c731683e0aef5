import { sideStation } from '@/entities/sideStation'
import { area } from '../area'
import { table } from '../rows'

const stations = table(sideStation.name)

export const sideStations = area(stations, {
  fields: sideStation.fields,
  actions: {
    /** The labels that the project has used so far. */
    'GET GetLabels': ({ scope }) => [...new Set(stations.all(scope).flatMap(({ Label }) => sideStation.fields.Label.read(Label)))]
  }
})
