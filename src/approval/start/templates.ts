import { type ComputedRef, computed, type Ref, watch } from 'vue'
import { getTemplateStep } from '@/api/OtherUp'
import { type Loaded, useLoad } from '@/components/load'
import type { WorkflowStep, WorkflowTemplate } from '@/entities/workflow'
import type { StartRequest } from '../start'
import { initialTemplate, loadTemplates } from './kinds'

interface TemplateChoice {
  templates: Loaded<WorkflowTemplate[]>
  /** The selected template. */
  chosen: ComputedRef<WorkflowTemplate | undefined>
  /** The first step of the selected template, once it is loaded. */
  first: ComputedRef<WorkflowStep | undefined>
  /** Whether templates and steps are loaded. Also true if the steps have failed to load: `ready` retries. */
  settled: ComputedRef<boolean>
  /** Resolves when the first step is loaded. Retries if loading has failed. */
  ready(): Promise<void>
}

/**
 * Loads the approval templates for a record. The steps of a template depend on the record's summary. `id` is the ID of the selected one.
 */
export function useTemplates(request: StartRequest, JsonData: string, id: Ref<string>): TemplateChoice {
  const templates = useLoad(() => loadTemplates(request))
  const chosen = computed(() => templates.value.value?.find(({ TemplateID }) => TemplateID === id.value))
  watch(templates.value, found => {
    if (!chosen.value) id.value = initialTemplate(found ?? [], request)?.TemplateID ?? ''
  })

  const steps = useLoad(async () => (chosen.value ? getTemplateStep({ JsonData }, { id: chosen.value.TemplateID }) : []))
  watch(chosen, steps.loadOther)
  return {
    templates,
    chosen,
    first: computed(() => steps.value.value?.[0]),
    settled: computed(() => Boolean(templates.value.value && (steps.value.value || steps.failed.value))),
    ready: async () => {
      if (!steps.value.value) await steps.load()
    }
  }
}
