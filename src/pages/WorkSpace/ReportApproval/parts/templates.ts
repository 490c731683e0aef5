/** Works that are kept as a template for everybody, filed by region, and grants that are made from one. */
import { reactive, watch } from 'vue'
import { ExportTemplate, GenerateTemplate, GetTemplate } from '@/api/ReportApproval'
import { type ReportApproval, reportApproval } from '@/entities/reportApproval'
import type { FormField, FormValues } from '@/forms/formList/fields'
import { openFormDialog } from '@/forms/formList/openFormDialog'
import type { Action } from '@/shapes/area/area'
import { whenSaved } from '@/shapes/area/moving'

const region: FormField = { code: 'area', label: '省市地区', el: 'area', mark: ',', required: false }

/** `Area` contains the city, and `City` the district. */
function placeOf({ area }: FormValues) {
  const [Provinces = '', Area = '', City = ''] = String(area ?? '').split(',')
  return { Provinces, Area, City }
}

export const makeTemplate: Action<ReportApproval> = {
  text: '生成模板',
  duringApproval: true,
  run({ ID, Name, ProjectReportApprovalWorks: works }, { token: navtoken }) {
    const content = works.map(work => work.Name).join(',')
    const saved = openFormDialog({
      title: '生成模板',
      confirmText: '确定',
      fields: [{ code: 'Name', label: '模板名称' }, region],
      save: values =>
        GenerateTemplate({
          navtoken,
          ProjectState: 0,
          Name: values.Name,
          ...placeOf(values),
          ReportApprovalTemplates: [{ ID, Name, Parent_ID: null, content }]
        })
    })
    return whenSaved(reportApproval.name, saved, '生成模板成功')
  }
}

export const applyTemplate: Action<ReportApproval> = {
  text: '导入模板',
  duringApproval: true,
  async run(_, { project: ProjectInfo_ID, token: navtoken }) {
    const templates = await GetTemplate({})
    const values = reactive<FormValues>({ template: templates[0]?.Name })
    const isInRegion = (template: (typeof templates)[number]) =>
      Object.entries(placeOf(values)).every(([part, name]) => template[part] === name)
    /** A region leads to its first template. */
    const stop = watch(
      () => values.area,
      () => {
        const found = templates.find(isInRegion)
        if (found) values.template = found.Name
      }
    )
    const saved = openFormDialog({
      title: '导入模板',
      confirmText: '确定',
      fields: [
        region,
        { code: 'template', label: '模板名称', el: 'select', placeholder: '请选择', list: templates.map(({ Name }) => Name) }
      ],
      values,
      save: async ({ template }) => {
        // Regions often have templates with the same name.
        const named = templates.filter(({ Name }) => Name === template)
        const id = (named.find(isInRegion) ?? named[0])?.ID ?? ''
        await ExportTemplate({ navtoken, ProjectState: 0, id, ProjectInfo_ID })
      }
    })
    await whenSaved(reportApproval.name, saved, '导入模板成功').finally(stop)
  }
}
