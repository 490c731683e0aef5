import { type Component, defineComponent, h } from 'vue'
import ApprovalPage from './ApprovalPage.vue'

/** A page that shows an approval. What may differ stands at its options. */
export const approvalPage = (options: InstanceType<typeof ApprovalPage>['$props']): Component =>
  defineComponent(() => () => h(ApprovalPage, options))
