/** Values that the server keeps by key, such as the home menu of a project. */
import { as, done, get, postAnytime } from './endpoint'

/** The stored value: { value }, as JSON text or already read, or nothing. */
export const GetMenuValue = get('/api/RedisManage/GetValue', as<unknown>('nothing'))
export const SetMenuValue = postAnytime('/api/RedisManage/SetValue?key={key}', done)
