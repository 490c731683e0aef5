/** Surveillance cameras, and the accounts of the clouds that they come from. */
import { type Camera, device } from '@/entities/camera'
import { parseList } from '@/entities/json'
import { area } from '../../area'
import { newID, type Row, table } from '../../rows'

interface Source extends Row {
  SourceType: number
  AppKey?: string
  AppSecret?: string
}
interface Device extends Row {
  ProjectDeviceSource_ID: string
  ProjectDeviceCameras?: Camera[]
}
const sources = table<Source>('ProjectDeviceSource')
const devices = table<Device>(device.name)

export default [
  // Secrets of the account are stored, and never answered.
  area(sources, { computed: { AppKey: () => '', AppSecret: () => '' } }),
  area(devices, {
    beforeSave: ({ ProjectDeviceCameras }) => ({
      ProjectDeviceCameras: parseList<Camera>(ProjectDeviceCameras).map(camera => ({ ...camera, ID: camera.ID || newID() }))
    }),
    visible: ({ ProjectDeviceSource_ID }, { query }) => !query('deviceSource_ID') || ProjectDeviceSource_ID === query('deviceSource_ID'),
    actions: {
      /** Asks the cloud again; here none is behind it. */
      'POST RefreshList/{source}': ({ scope, source }) =>
        devices.all(scope).filter(({ ProjectDeviceSource_ID }) => ProjectDeviceSource_ID === source)
    }
  })
]
