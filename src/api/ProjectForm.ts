/** Project forms. */
import { del, get, named, post, put, rows } from './endpoint'

export const getProjectProjectForm = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectForm', rows)
export const getProjectForm = get.bare('/api/Pro/{ProjectInfo_ID}/ProjectForm/{id}')
export const AddProjectForm = post('/api/Pro/{ProjectInfo_ID}/ProjectForm')
/**
 * The only call here that names the form `ID`; reading one, marking it as read and deleting it
 * take `id`.
 */
export const EditProjectForm = put('/api/Pro/{ProjectInfo_ID}/ProjectForm/{ID}')
export const IsReadProjectForm = put.anyState.bare('/api/Pro/{ProjectInfo_ID}/ProjectForm/{id}/IsRead')
export const deleteProjectForm = del('/api/Pro/{ProjectInfo_ID}/ProjectForm/{id}')

/**
 * The path has no placeholder: templates are not requested for a particular project.
 */
export const GetFormTemplate = get.bare('/api/FormTemplate', named)
