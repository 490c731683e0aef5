/** Values that the server keeps by key, such as the home menu of a project. */
import { as, done, get, post } from './endpoint'

/** Returns the stored value: { value } as JSON text or as an object, or nothing. */
export const GetMenuValue = get('/api/RedisManage/GetValue', as<unknown>('nothing'))
export const SetMenuValue = post('/api/RedisManage/SetValue?key={key}', done)
