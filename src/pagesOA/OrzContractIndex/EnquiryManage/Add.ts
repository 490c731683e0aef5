import { defineComponent, h } from 'vue'
import { usePage } from '@/runtime/page'
import { enquiries } from './parts/enquiries'
import { materials } from './parts/materials'

/** Adds an enquiry, or edits its material. */
export default defineComponent(() => {
  const form = usePage().query.pageType === 'edit' ? materials.form : enquiries.form
  return () => h(form)
})
