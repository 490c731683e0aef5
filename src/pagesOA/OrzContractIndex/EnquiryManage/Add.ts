import { defineComponent, h } from 'vue'
import { usePage } from '@/runtime/page'
import { enquiries } from './enquiries'
import { materials } from './materials'

/** What is added is an enquiry, what is changed is its material. */
export default defineComponent(() => {
  const form = usePage().query.pageType === 'edit' ? materials.form : enquiries.form
  return () => h(form)
})
