/** Surveillance cameras, and the accounts of the clouds that they come from. */
import { type Camera, device } from '@/entities/camera'
import { area } from '../../area'
import { throwHttpError } from '../../httpError'
import { keepFor } from '../../links'
import { type Row, table, withIDs } from '../../rows'

interface Source extends Row {
  SourceType: number
  AppKey?: string
  AppSecret?: string
}
interface Device extends Row {
  ProjectDeviceSource_ID: string
  ProjectDeviceCameras?: Camera[]
  IsDefault?: boolean
}
const sources = table<Source>('ProjectDeviceSource')
const devices = table<Device>(device.name)

/** Another user may have added the source's default device meanwhile, or it is further down in the list than the phone has loaded. */
function refuseSecondDefault({ IsDefault, ProjectDeviceSource_ID }: Device, scope: string): void {
  const isSame = (device: Device) => device.IsDefault && device.ProjectDeviceSource_ID === ProjectDeviceSource_ID
  if (IsDefault && devices.all(scope).some(isSame)) throwHttpError('默认设备有且只能有一个')
}

export default [
  // The account's secrets aren't stored, since this server doesn't connect to the cloud.
  area(sources, {
    guard: keepFor([table(device.name), 'ProjectDeviceSource_ID', '监控设备']),
    computed: { AppKey: () => '', AppSecret: () => '' }
  }),
  area(devices, {
    beforeSave(device, { scope }, old) {
      if (!old?.IsDefault) refuseSecondDefault(device, scope)
      return { ProjectDeviceCameras: withIDs<Camera>(device.ProjectDeviceCameras) }
    },
    visible: ({ ProjectDeviceSource_ID }, { query }) => !query('deviceSource_ID') || ProjectDeviceSource_ID === query('deviceSource_ID'),
    actions: {
      /** On a real server, this fetches the cameras from the cloud. This server has none. */
      'POST RefreshList/{source}': ({ scope, source }) =>
        devices.all(scope).filter(({ ProjectDeviceSource_ID }) => ProjectDeviceSource_ID === source)
    }
  })
]
