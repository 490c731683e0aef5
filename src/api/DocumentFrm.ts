/** The project's documents. */
import { as, del, get, named, post, put, rows } from './endpoint'

export const getProjectFileClass = get('/api/Pro/{ProjectInfo_ID}/ProjectFileClass', named)
export const newProjectFileClass = post('/api/Pro/{ProjectInfo_ID}/ProjectFileClass')
export const setClass = put('/api/Pro/{ProjectInfo_ID}/ProjectFileClass/{ID}')
/**
 * Same method and address as setClass, differing here just in the anyState variant; a change to
 * the path concerns DeleteClass too.
 */
export const classMove = put.anyState('/api/Pro/{ProjectInfo_ID}/ProjectFileClass/{ID}')
export const DeleteClass = del('/api/Pro/{ProjectInfo_ID}/ProjectFileClass/{ID}')

export const getProjectFiles = get('/api/Pro/{ProjectInfo_ID}/ProjectFiles', rows)
/**
 * GeneralDocument.ts also exports addFile and DeleteFile, for other paths. Check which module an
 * import comes from, as the names alone don't tell.
 */
export const addFile = post('/api/Pro/{ProjectInfo_ID}/ProjectFiles')
export const setFiles = put('/api/Pro/{ProjectInfo_ID}/ProjectFiles/{ID}')
/**
 * Relates to setFiles as classMove does to setClass.
 */
export const move = put.anyState('/api/Pro/{ProjectInfo_ID}/ProjectFiles/{ID}')
export const DeleteFile = del('/api/Pro/{ProjectInfo_ID}/ProjectFiles/{ID}')

/** The same folders, as the desktop client reads them. */
export const getDocumentClasses = get(
  '/api/{ProjectID}/EngineeringData/Class',
  as<{ ClassID: string; ParentClassID: string | null; ClassName: string }[]>()
)
