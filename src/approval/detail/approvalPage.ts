import { type Component, defineComponent, h } from 'vue'
import ApprovalPage from './ApprovalPage.vue'

/** Returns a page that shows an approval. */
export const approvalPage = (options: InstanceType<typeof ApprovalPage>['$props']): Component =>
  defineComponent(() => () => h(ApprovalPage, options))
