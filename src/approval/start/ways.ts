import { computed, type ShallowRef, shallowRef, watch } from 'vue'
import { getTemplateStep } from '@/api/OtherUp'
import { type Loaded, useLoad } from '@/components/load'
import type { WorkflowStep, WorkflowTemplate } from '@/entities/workflow'

interface Ways {
  templates: Loaded<WorkflowTemplate[]>
  /** The way that the approval is to take; at first the first. */
  chosen: ShallowRef<WorkflowTemplate | undefined>
  /** Where it begins, once the server has told. */
  first: Readonly<ShallowRef<WorkflowStep | undefined>>
  /** Waits for that step, and asks again if need be. */
  ready(): Promise<void>
}

/** The ways that a record can take. Which steps a way has depends on what the record says. */
export function useWays(ask: () => Promise<WorkflowTemplate[]>, JsonData: string): Ways {
  const templates = useLoad(ask)
  const chosen = shallowRef<WorkflowTemplate>()
  watch(templates.value, found => {
    chosen.value = found?.[0]
  })

  const steps = useLoad(async () => (chosen.value ? getTemplateStep({ JsonData }, { id: chosen.value.TemplateID }) : []))
  watch(chosen, () => {
    steps.value.value = undefined
    void steps.load()
  })
  return {
    templates,
    chosen,
    first: computed(() => steps.value.value?.[0]),
    ready: async () => {
      if (!steps.value.value) await steps.load()
    }
  }
}
