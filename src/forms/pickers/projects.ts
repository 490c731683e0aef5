/*
 * Loads the choices of a project picker in two steps: the project types that the system settings
 * list as used, then a page of the projects of one type. The `Key` of a type goes in as `kind` and
 * comes back as the `ProjectType` of each project.
 */
import { getProject, getSysSetting } from '@/api/commons'
import { parseList } from '@/entities/json'
import { combineFilters, where } from '@/utils/where'
import type { Place } from './place'

export interface PickedProject {
  ID: string
  Name: string
  /** The key of its type. */
  ProjectType: string | number
}

export interface ProjectSettings extends Place {
  title?: string
  type?: 'radio' | 'checkbox'
}

export interface ProjectKind {
  Name: string
  Key: string | number
}

/** The project types in use, in the order of the server's settings. Without settings, all types. */
export async function loadKinds(): Promise<ProjectKind[]> {
  const settings = await getSysSetting(undefined, { quiet: true })
  const { Source, Value } = settings.find(({ Key }) => Key === 'CreatedProjectType') ?? {}
  // `Value` holds names, not keys, so a type is kept only if its `Name` in `Source` is spelled
  // exactly the same.
  const used = parseList<string>(Value)
  return parseList<ProjectKind>(Source).filter(({ Name }) => used.includes(Name))
}

interface ProjectQuestion {
  organisation: string
  kind: string | number
  word: string
  take: number
  skip: number
}

export async function loadProjects({ organisation, kind, word, ...page }: ProjectQuestion): Promise<PickedProject[]> {
  const named = word && where`Name!=null And Name.Contains(${word})`
  const { data } = await getProject({ ProjectID: organisation, projectType: kind, where: combineFilters(named), ...page }, { quiet: true })
  // The type is the requested one, not read from the record.
  return data.map(({ ID, ProjectInfo_ID, Name }) => ({ ID: ID || String(ProjectInfo_ID), Name, ProjectType: kind }))
}
