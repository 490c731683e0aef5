/** Values that the server keeps by key, such as the home menu of a project. */
import { as, done, get, postAnytime } from './endpoint'

/** Returns the stored value: { value } as JSON text or as an object, or nothing. */
export const GetMenuValue = get('/api/RedisManage/GetValue', as<unknown>('nothing'))
export const SetMenuValue = postAnytime('/api/RedisManage/SetValue?key={key}', done)
