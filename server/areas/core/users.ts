/*
 * Lets a user read and change their own account row. Both routes compare the ID in the URL with
 * the caller's before they touch the table, and answer with the row plus its ID repeated as
 * UserID.
 */
import { service } from '../../area'
import { throwHttpError } from '../../httpError'
import { type User, users } from '../../people'

const editable = ['UserName', 'Sex', 'Email', 'Phone', 'Position', 'ProfessionalTitle', 'IdentityCard', 'Avatar', 'SignPictures']

const requireSelf = (user: User, id: string): User =>
  id.toLowerCase() === user.ID ? user : throwHttpError('只能查看和修改自己的资料', 403)
const record = (user: User) => ({ ...user, UserID: user.ID })

export default service('User', {
  'GET {id}': ({ user, id }) => record(requireSelf(user, id)),
  'PUT {id}': ({ user, id, body }) => {
    const sent = Object.fromEntries(editable.filter(name => name in body).map(name => [name, body[name]]))
    // Arrays are objects too, so a list is refused for any field; null passes.
    if (Object.values(sent).some(value => value instanceof Object)) throwHttpError('提交的内容格式有误')
    if ('UserName' in sent && !(typeof sent.UserName === 'string' && sent.UserName.trim())) throwHttpError('请输入用户名')
    return record(users.update(requireSelf(user, id).ID, sent))
  }
})
