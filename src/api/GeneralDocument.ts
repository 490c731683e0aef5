/** Documents of a kind, each menu entry with its own. */
import { delWithBody, get, named, post, put, rows } from './endpoint'

/**
 * Classes and files are two resources with parallel sets of calls. Reading classes uses the named
 * reader, reading files uses rows.
 */
export const ProjectOtherFileClass = get('/api/Pro/{ProjectInfo_ID}/ProjectOtherFileClass', named)
export const newFileClass = post('/api/Pro/{ProjectInfo_ID}/ProjectOtherFileClass')
export const PutFileClassName = put('/api/Pro/{ProjectInfo_ID}/ProjectOtherFileClass/{ID}')
export const DeleteFileClass = delWithBody('/api/Pro/{ProjectInfo_ID}/ProjectOtherFileClass/{ID}')
export const ProjectOtherFile = get('/api/Pro/{ProjectInfo_ID}/ProjectOtherFile', rows)
export const addFile = post('/api/Pro/{ProjectInfo_ID}/ProjectOtherFile')
export const PutFileName = put('/api/Pro/{ProjectInfo_ID}/ProjectOtherFile/{ID}')
/**
 * Built with delWithBody, whereas DeleteFile in DocumentFrm.ts uses del, so the two are not
 * interchangeable despite the shared name.
 */
export const DeleteFile = delWithBody('/api/Pro/{ProjectInfo_ID}/ProjectOtherFile/{ID}')
