/** Drawings. */
import { get, named, rows } from './endpoint'

/**
 * CAD drawings and drawing files are separate resources, each with its own class list. Pair each
 * class list with the matching file list.
 */
export const getProjectCadDrawingClass = get('/api/Pro/{ProjectInfo_ID}/ProjectCadDrawingClass', named)
export const getProjectDrawingFileClass = get('/api/Pro/{ProjectInfo_ID}/ProjectDrawingFileClass', named)
export const getProjectCadDrawing = get('/api/Pro/{ProjectInfo_ID}/ProjectCadDrawing', rows)
export const getProjectDrawingFile = get('/api/Pro/{ProjectInfo_ID}/ProjectDrawingFile', rows)
