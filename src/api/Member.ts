/** The project's members. */
import { delWithBody, get, post, put, rows } from './endpoint'

export const GetDepart = get('/api/Pro/{ProjectID}/ProjectMember/{DepartID}/Depart', rows)
export const AddProjectMember = post.apart('/api/Pro/{ProjectID}/ProjectMember')
export const EditProjectMember = put.apart('/api/Pro/{ProjectID}/ProjectMember/{ID}')
export const DelProjectMember = delWithBody('/api/Pro/{ProjectID}/ProjectMember/{ItemId}')
