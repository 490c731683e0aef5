import { getProjectCadDrawingClass, getProjectDrawingFileClass } from '@/api/Drawing'
import { getProjectModelClass } from '@/api/Model'
import { treeClassList } from '@/common/trees'
import { persistedRef } from '@/runtime/storage'
import { type Place, projectOf } from '../place'
import { allID } from './departs'

export interface ClassNode {
  ID: string
  Name: string
  children?: ClassNode[]
}

/** The last selection in a picker of classes. The page with the picker removes it when it is closed. */
export const rememberedClasses = persistedRef<string[]>('treeModel', [])

const lists = [getProjectModelClass, getProjectCadDrawingClass, getProjectDrawingFileClass]

export async function loadClasses(place: Place, kind: number): Promise<ClassNode[]> {
  const list = lists[kind] ?? getProjectModelClass
  const classes = await list({ ProjectInfo_ID: projectOf(place) }, { quiet: true })
  return [{ ID: allID, Name: '全部', children: treeClassList(classes) }]
}
