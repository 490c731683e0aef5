/** Login and the user. */
import type { LoginUserInfo } from '@/entities/user'
import { as, done, get, put, verb } from './endpoint'

export const login = verb<{ name: string; password: string; deviceToken: string; loginType: number }>('POST', 'query', { once: false })(
  '/api/Home/Login',
  as<LoginUserInfo & { Token: string }>()
)
export const logout = get.bare('/api/Logout', done)

/**
 * The answer's type lacks the `Token` that `login` returns, so code that replaces a stored login
 * with this answer has to keep the token itself.
 */
export const getUserInformation = get('/api/User/{UserID}', as<LoginUserInfo>())
export const setUserInformation = put('/api/User/{UserID}', as<LoginUserInfo>())
