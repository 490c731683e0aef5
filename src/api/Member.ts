/** The project's members. */
import type { ProjectMember } from '@/entities/user'
import { delWithBody, get, listOf, post, put } from './endpoint'

/**
 * The department is part of the path, so each call covers one department.
 */
export const GetDepart = get('/api/Pro/{ProjectID}/ProjectMember/{DepartID}/Depart', listOf<ProjectMember>())
export const AddProjectMember = post.apart('/api/Pro/{ProjectID}/ProjectMember')
export const EditProjectMember = put.apart('/api/Pro/{ProjectID}/ProjectMember/{ID}')
/**
 * The member is called ItemId here but ID in EditProjectMember.
 */
export const DelProjectMember = delWithBody('/api/Pro/{ProjectID}/ProjectMember/{ItemId}')
