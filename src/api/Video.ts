/** Cameras and their video sources. */
import type { DeviceSource } from '@/entities/camera'
import { del, done, get, listOf, maybeRecord, post, postAction, put, rows } from './endpoint'

/**
 * Resolves to the bare rows, and a null or empty response becomes an empty list.
 */
export const getProjectDeviceSource = get('/api/Pro/{ProjectInfo_ID}/ProjectDeviceSource', listOf<DeviceSource>())
/**
 * The source and the key of the URL are separate arguments, so the key isn't added to the body.
 * Resolves to nothing where the server doesn't return the source.
 */
export const addDeviceSource = post.apart('/api/Pro/{ProjectInfo_ID}/ProjectDeviceSource', maybeRecord)

export const getProjectDeviceList = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectDeviceList', rows)
/** Makes the server reload the devices of a source. */
export const RefreshList = postAction.anyState('/api/Pro/{ProjectInfo_ID}/ProjectDeviceList/RefreshList/{id}', done)
/**
 * Unlike addDeviceSource, this rejects if the response contains no record.
 */
export const addDeviceList = post.apart('/api/Pro/{ProjectInfo_ID}/ProjectDeviceList')
export const editDeviceList = put('/api/Pro/{ProjectInfo_ID}/ProjectDeviceList/{ID}')
export const deleteDeviceList = del('/api/Pro/{projectID}/ProjectDeviceList/{id}')
