/** The templates with which users can start an approval: custom forms, and requests such as leave. */
import { getFlowTemplate } from '@/api/commons'
import { type WorkflowTemplate, workflowTypes } from '@/entities/workflow'
import { openPage } from '@/runtime/stack'
import { currentScope } from '@/store/currentScope'
import { guid, where } from '@/utils/where'

/**
 * The two workflow types that a user can start; the query below lets no other type through.
 */
const { form, request } = workflowTypes

/**
 * Reads the organisation from the current scope at the time of the call, so a list loaded before a
 * switch must be loaded again. Higher `Sort` comes first, and newer templates lead among equals.
 */
export const loadTemplates = (): Promise<WorkflowTemplate[]> =>
  getFlowTemplate({
    where: where`Enabled=true And (WorkFlowType=${form} Or WorkFlowType=${request}) And Organization_ID=${guid(currentScope.organisation)}`,
    order: 'Sort desc,CreatedTime desc'
  })

/**
 * `ID` is that of the custom table, while the template's own ID travels as
 * `SystemWorkFlowTemplate_ID`. The organisation's ID is passed as `ProjectID`.
 */
export const fillIn = (template: WorkflowTemplate, title: string): void =>
  openPage('/pagesOA/WebOA/SendApprovalForm/Add', {
    ID: template.SysCustomizeTable_ID,
    ProjectID: template.Organization_ID,
    SystemWorkFlowTemplate_ID: template.TemplateID,
    title,
    TemplateName: template.TemplateName,
    FormUrl: template.FormUrl,
    WorkFlowType: template.WorkFlowType
  })
