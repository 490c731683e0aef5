/*
 * Describes the video devices of a project, each with its list of cameras, and derives their pages
 * from that. Adding and editing share one form, and `editing` tells them apart. When a device is
 * added, the page's query supplies the source it belongs to and whether a default device exists.
 * `refuse` checks the values, and `complete` then numbers the cameras and adds the source.
 */
import { crud } from '@/api/crud'
import { addDeviceList, deleteDeviceList, editDeviceList, getProjectDeviceList } from '@/api/Video'
import { type Camera, device } from '@/entities/camera'
import { numberChannels } from '@/forms/rows/lists'
import { defineRecordArea } from '@/shapes/area/area'
import { hideIfEmpty } from '@/shapes/blocks/blocks'
import { defineSharedList } from '@/store/sharedLists'

/**
 * The type parameter keeps the literal type of the code, such as 'DeviceName', instead of widening
 * it to string.
 */
const textField = <Code extends string>(code: Code, label: string) => ({ code, label, placeholder: `请输入${label}` })

/** Numbers the new cameras again: another user may have added some with the same numbers meanwhile. */
function numbered(cameras: readonly Camera[]): Camera[] {
  // A camera with an ID is already stored and keeps its number. One without an ID is new, so its
  // number is blanked before the numbers are assigned.
  const numbers = numberChannels(cameras.map(camera => (camera.ID ? camera : { ...camera, ChannelNo: '' })))
  // Numbers and cameras are matched by their place, so both lists must keep the same order. The
  // number is stored as text.
  return cameras.map((camera, place) => ({ ...camera, ChannelNo: String(numbers[place]) }))
}

export const devices = defineRecordArea(device, {
  name: '',
  api: crud(getProjectDeviceList, addDeviceList, editDeviceList, deleteDeviceList),
  sharedList: defineSharedList('projectManagement', 'SET_VIDEOLIST', 'VideoList'),
  pages: { folder: '/pages/WorkSpace/Video', form: 'addVideo' },
  heading: 'DeviceName',
  // A new device is proposed as the default one unless the query says, with `defaultId` 1, that
  // there is one already.
  initial: at => ({ Status: true, IsDefault: at.query.defaultId !== '1' }),
  form: () => [
    textField('DeviceSerial', '设备序列号'),
    textField('DeviceName', '设备名称'),
    { ...textField('DeviceType', '设备类型'), required: false },
    { code: 'Status', label: '是否在线', el: 's', required: false },
    { ...textField('DeviceVersion', '设备版本'), required: false },
    { ...textField('DeviceCode', '设备码'), required: false },
    { code: 'IsDefault', label: '是否为默认设备', el: 's', required: false },
    { code: 'ProjectDeviceCameras', label: '监控播放地址', el: 'addFlow3', required: false }
  ],
  // Returns the message for the user, or false if nothing stands against saving.
  refuse({ values, at, editing }) {
    // The switch starts off in this case, but the user can turn it on. The query is only consulted
    // when adding.
    if (!editing && at.query.defaultId === '1' && values.IsDefault) return '默认设备有且只能有一个'
    return !values.ProjectDeviceCameras?.length && '请输入播放地址'
  },
  // The source is set only when a device is added. While editing, the spread of `false` adds
  // nothing, and the field keeps what the values hold.
  complete: ({ ProjectDeviceCameras = [], ...values }, { at, editing }) => ({
    ...values,
    ProjectDeviceCameras: numbered(ProjectDeviceCameras),
    ...(!editing && { ProjectDeviceSource_ID: at.query.deviceSource_ID })
  }),
  formTitle: editing => (editing ? '修改' : '添加'),
  button: '保 存',
  edited: '修改成功',
  back: { edited: 2 },
  detailTitle: '监控设备管理详情',
  blocks: [
    {
      subject: 'DeviceName',
      state: ['Status'],
      who: ['CreatedUserInfo', ({ CreatedTime }) => CreatedTime.slice(0, 10)],
      rows: [
        ['设备系列号', 'DeviceSerial'],
        ['设备版本', 'DeviceVersion'],
        ['设备码', 'DeviceCode'],
        ['是否默认设备', 'IsDefault']
      ]
    },
    {
      title: '监控播放地址',
      // A length of 0 is falsy, so a device without cameras shows no heading for them.
      when: ({ ProjectDeviceCameras }) => ProjectDeviceCameras.length,
      each: 'ProjectDeviceCameras',
      blocks: [
        {
          rows: [
            ['设备名称', 'ChannelName'],
            ['设备状态', ({ Status }) => (Status === 0 ? '不在线' : '在线')],
            ['通道号', 'ChannelNo'],
            hideIfEmpty('设备系列号', 'DeviceSerial'),
            hideIfEmpty('设备类型', 'DeviceType'),
            hideIfEmpty('设备版本', 'DeviceVersion'),
            hideIfEmpty('设备码', 'DeviceCode'),
            ['是否默认设备', 'IsDefault']
          ]
        }
      ]
    }
  ]
})
