/** Fields that open a picker. */
import type { FieldOf } from '@/forms/formList/fields'
import type { Kind } from '@/forms/formList/kind'
import type { MemberSettings } from '../members'
import type { OptionSettings } from '../options'
import type { Place } from '../place'
import type { ProjectSettings } from '../projects'
import type { DepartSettings } from '../tree/departs'
import type { FolderSettings } from '../tree/folders'
import AreaField from './AreaField.vue'
import DepartField from './DepartField.vue'
import LocationField from './LocationField.vue'
import MemberListField from './MemberListField.vue'
import ProjectField from './ProjectField.vue'
import SelectField from './SelectField.vue'
import SelectMultipleField from './SelectMultipleField.vue'
import TemplateField from './TemplateField.vue'
import TreeField from './TreeField.vue'

export type { ValueOption } from '../options'

export interface PickerKinds {
  /** Single choice from a list of texts, or with `isObj` of linked records. The value is the text. */
  select: {
    list?: readonly (string | Column)[]
    /** How many columns the records have. */
    level?: number
    isObj?: boolean
    search?: boolean
  }
  /** Options that the page knows. */
  selectMultiple: OptionSettings
  /** People, or whatever else the server lists by name. */
  OrzMemberList: MemberSettings
  /** A template for a safety assessment, with its scores. */
  selectTemplate: Place & { editState?: boolean }
  /** Files of the project, or with `ifRadio` one of their folders. */
  selectTree: FolderSettings
  /**
   * Departments, or with a `list` their members. With `Notellipsis`, each name starts with its department, and can't be removed in the
   * form.
   */
  orz_depart_one: DepartSettings & { Notellipsis?: boolean }
  select_project: ProjectSettings
  /** Province, city and district, separated by `mark`. `streetInput` adds a field for the street. */
  area: { level?: number; search?: boolean; streetInput?: boolean; mark?: string }
  mapLocation: object
}

export interface Column {
  label: string
  value: string | number
  children?: Column[]
}

export const pickerKinds: Record<keyof PickerKinds, Kind> = {
  select: {
    component: SelectField,
    opens: true,
    example: ({ list, isObj }: FieldOf<'select'>) => (isObj ? '甲' : list?.[0])
  },
  selectMultiple: {
    component: SelectMultipleField,
    opens: true,
    example: [{ valueCode: '1', valueName: '甲' }]
  },
  OrzMemberList: { component: MemberListField, opens: true, example: [{ UserID: '1', UserName: '甲' }] },
  selectTemplate: { component: TemplateField, opens: true },
  selectTree: {
    component: TreeField,
    opens: true,
    example: [{ FileID: '1', FileName: '甲.pdf', Suffix: '.pdf' }]
  },
  orz_depart_one: { component: DepartField, opens: true, example: [{ ID: '1', Name: '甲' }] },
  select_project: { component: ProjectField, opens: true, example: [{ ID: '1', Name: '甲', ProjectType: 1 }] },
  area: { component: AreaField, opens: true, example: '福建省,厦门市' },
  mapLocation: {
    component: LocationField,
    opens: true,
    example: { name: '甲', address: '乙', latitude: 24.5, longitude: 118.1 }
  }
}
