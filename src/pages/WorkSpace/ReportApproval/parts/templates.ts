/** Works that are kept as a template for everybody, filed by region, and grants that are made from one. */
import { reactive, watch } from 'vue'
import { ExportTemplate, GenerateTemplate, GetTemplate } from '@/api/ReportApproval'
import { parseList } from '@/entities/json'
import { type ReportApproval, reportApproval } from '@/entities/reportApproval'
import type { FormField, FormValues } from '@/forms/formList/fields'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import type { ValueOption } from '@/forms/pickers/options'
import type { Action } from '@/shapes/area/area'
import { whenSaved } from '@/shapes/area/moving'

/**
 * Used by both dialogs. Its `mark` has to stay the comma at which `placeOf` splits.
 */
const region: FormField = { code: 'area', label: '省市地区', el: 'area', mark: ',', required: false }

/** `Area` contains the city, and `City` the district. */
function placeOf({ area }: FormValues) {
  // Missing parts become empty text: 浙江省,杭州市 gives an empty `City`, and no region at all gives
  // three empty parts.
  const [Provinces = '', Area = '', City = ''] = String(area ?? '').split(',')
  return { Provinces, Area, City }
}

/**
 * Stores the works of the report as a template, under a name and an optional region that the user
 * enters.
 */
export const makeTemplate: Action<ReportApproval> = {
  text: '生成模板',
  duringApproval: true,
  run({ ID, Name, ProjectReportApprovalWorks: works }, { token: navtoken }) {
    // Of the works, just the names go into the template, as one text such as 勘察,设计.
    const content = works.map(work => work.Name).join(',')
    const saved = openFormDialog({
      title: '生成模板',
      confirmText: '确定',
      fields: [{ code: 'Name', label: '模板名称' }, region],
      // The outer `Name` is the one entered for the template; the inner `Name` and `ID` belong to
      // the report.
      save: values =>
        GenerateTemplate({
          navtoken,
          ProjectState: 0,
          Name: values.Name,
          ...placeOf(values),
          ReportApprovalTemplates: [{ ID, Name, Parent_ID: null, content }]
        })
    })
    // The dialog's result is handed on as a promise, so `whenSaved` can act once it has settled.
    return whenSaved(reportApproval.name, saved, '生成模板成功')
  }
}

type Template = Awaited<ReturnType<typeof GetTemplate>>[number]
/** Regions often have templates with the same name. These also show their region. */
function toOption({ ID, Name, Provinces, Area, City }: Template, _: number, all: readonly Template[]): ValueOption {
  // The count includes the template itself, so 1 means that no other has this name. Otherwise the
  // region is appended without its empty parts, as in 住宅 浙江省 杭州市.
  const isUnique = all.filter(other => other.Name === Name).length === 1
  return { valueCode: ID, valueName: isUnique ? Name : [Name, Provinces, Area, City].filter(Boolean).join(' ') }
}

/**
 * Imports a chosen template into the project. The record it is called on plays no part, which is
 * why `run` ignores it.
 */
export const applyTemplate: Action<ReportApproval> = {
  text: '导入模板',
  duringApproval: true,
  async run(_, { project: ProjectInfo_ID, token: navtoken }) {
    const templates = await GetTemplate({})
    // Keeps the order of `templates`. The watcher depends on that, as it finds an index in one
    // array and uses it in the other.
    const list = templates.map(toOption)
    // Preselects the first template. `slice` gives an empty selection if there are none, where
    // `[list[0]]` would hold undefined. The object is reactive so that the dialog and the watcher
    // work on the same values.
    const values = reactive<FormValues>({ template: list.slice(0, 1) })
    // All three parts must match exactly. If just a province is picked, a template that also names
    // a city doesn't match.
    const isInRegion = (template: Template) => Object.entries(placeOf(values)).every(([part, name]) => template[part] === name)
    /** A region leads to its first template. */
    const stop = watch(
      () => values.area,
      () => {
        // Without a match the index is -1, which yields undefined, and the current selection
        // stays.
        const found = list[templates.findIndex(isInRegion)]
        if (found) values.template = [found]
      }
    )
    const saved = openFormDialog({
      title: '导入模板',
      confirmText: '确定',
      fields: [region, { code: 'template', label: '模板名称', el: 'selectMultiple', type: 'radio', placeholder: '请选择', list }],
      values,
      save: async ({ template }) => {
        // The picker's value is a list even for a single choice. With nothing chosen, the ID is
        // sent as empty text.
        const id = parseList<ValueOption>(template)[0]?.valueCode ?? ''
        await ExportTemplate({ navtoken, ProjectState: 0, id, ProjectInfo_ID })
      }
    })
    // The watcher is created outside a component's setup, so Vue won't stop it by itself.
    // `finally` does so whether the dialog is saved, cancelled or fails.
    await whenSaved(reportApproval.name, saved, '导入模板成功').finally(stop)
  }
}
