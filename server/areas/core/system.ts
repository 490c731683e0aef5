import { editConflict } from '@/utils/request/error'
import { service } from '../../area'
import { throwHttpError } from '../../httpError'
import { isInOrganisation, isInProject, organisationsOf, type User } from '../../people'
import { ownRevision } from '../../revision'
import { type Row, table } from '../../rows'

interface Setting extends Row {
  Key: string
  Value: string
}
/** Maps the short codes in printed QR codes to their pages. */
interface ShortUrl extends Row {
  LongUrl: string
}
interface KeyValue extends Row {
  value: string
}

export const settings = table<Setting>('SysSetting')
export const shortUrls = table<ShortUrl>('ShortUrl')
const keyValues = table<KeyValue>('KeyValue')

/** The business lines. */
export const projectTypes: Record<number, string> = {
  0: '全过程咨询管理',
  1: '造价咨询',
  2: '招标代理',
  3: '投标管理',
  4: '投资咨询',
  6: '其他',
  7: '全过程造价编审',
  8: '监理咨询'
}

/** Keys begin with the project or organisation that they belong to. */
function checkKey(user: User, key = ''): string {
  const owner = key.slice(0, 36).toLowerCase()
  return isInProject(user, owner) || isInOrganisation(user, owner) ? key : throwHttpError('无权访问该数据', 403)
}

/** A value that was never stored has a revision, too, so that two users can't both store the first one. */
const valueRevision = (key: string) => ownRevision(keyValues, key) ?? 'none'

export default [
  service('SysSetting', { GET: () => settings.all() }),
  service('SysOrganization', { GET: ({ user }) => organisationsOf(user) }),
  service('Enum', { 'GET ProjectType': () => projectTypes }),
  service('ShortUrl', { 'GET {code}': ({ code }) => shortUrls.find(code) ?? throwHttpError('二维码无效', 404) }),
  service('RedisManage', {
    /** Returns a stored value as JSON text of an object. */
    'GET GetValue': ({ user, query }) => {
      const key = checkKey(user, query('key'))
      return JSON.stringify({ value: keyValues.find(key)?.value, Revision: valueRevision(key) })
    },
    'POST SetValue': ({ user, query, body, baseRevision }) => {
      const ID = checkKey(user, query('key'))
      if (baseRevision && baseRevision !== valueRevision(ID)) throwHttpError(editConflict, 409)
      if (typeof body.value !== 'string') throwHttpError('缺少要保存的内容')
      const { value } = body
      return keyValues.find(ID) ? keyValues.update(ID, { value }) : keyValues.insert('', { ID, value })
    }
  })
]
