import { flag, number, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { State } from './states'

/** Stored as one of these texts, but read as a boolean, because forms have a switch. */
const onlineWords = ['不在线', '在线'] as const
const online: State<boolean> = {
  ...flag,
  name: 'online',
  read: raw => (typeof raw === 'string' ? raw !== onlineWords[0] : raw !== 0 && raw !== false),
  write: is => onlineWords[Number(is)],
  show: is => onlineWords[Number(is)] ?? '',
  look: is => (is ? 's3' : 's4'),
  beside: is => ({ IsOnline: is })
}

/** A surveillance device with its cameras. */
export const device = defineEntity('ProjectDeviceList', {
  ProjectDeviceSource_ID: text,
  DeviceSerial: text,
  DeviceName: text,
  DeviceType: text,
  Status: online,
  DeviceVersion: text,
  DeviceCode: text,
  IsDefault: flag,
  ProjectDeviceCameras: rows(
    {
      ID: text,
      ChannelName: text,
      /** The form numbers new cameras. */
      ChannelNo: { ...text, isDerived: true },
      PlayAddress: text,
      Status: number,
      IsOnline: flag,
      DeviceSerial: text,
      DeviceType: text,
      DeviceVersion: text,
      DeviceCode: text,
      IsDefault: flag
    },
    'list'
  )
})
export type Device = RecordOf<typeof device.fields>
export type Camera = Device['ProjectDeviceCameras'][number]

/** Where cameras come from. */
export interface DeviceSource {
  ID: string
  Name: string
  /** Index in `sourceTypes`. */
  SourceType: number
}
export const sourceTypes = ['莹石云', '宇视云', '手动输入'] as const
/** The source type for cameras whose URL the user has typed. */
export const byHand = 2
