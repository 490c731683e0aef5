/** Fields whose value is a list of rows. */

import type { NamedID } from '@/entities/user'
import type { FieldOf } from '@/forms/formList/fields'
import type { Kind } from '@/forms/formList/kind'
import { planWarning } from '../payments'
import { columnOf, type TableColumn } from '../tables'
import PaymentPlan from './PaymentPlan.vue'
import Scales from './Scales.vue'
import Table from './Table.vue'
import TypedRows from './TypedRows.vue'
import WorkItems from './WorkItems.vue'

export interface RowKinds {
  /** Lines of text. */
  addFlow: { line?: boolean }
  /** The agenda of a meeting. */
  addFlow2: object
  /** Video channels. */
  addFlow3: object
  /** Materials of a contract. */
  addFlow4: object
  /** Work items of a plan. */
  addWorkSpace: { list?: object[] }
  /** Construction scales, or with `sum` their read-only totals. */
  addProjectBasic: { sum?: boolean }
  /** Rows with the columns of `list`. With `reports`, they are the documents of a permit, each of which can depend on another permit. */
  form_table: { list?: readonly TableColumn[]; type?: string; reports?: readonly NamedID[] }
  /** The payment plan of a contract. */
  payType: { list?: string[]; type?: string }
}

const typed: Kind = { component: TypedRows }

export const rowKinds: Record<keyof RowKinds, Kind> = {
  addFlow: { ...typed, list: true, example: '["甲"]' },
  addFlow2: { ...typed, list: true, example: '[{"Time":"09:00","Status":"甲"}]' },
  addFlow3: { ...typed, example: '[{"ChannelName":"甲","PlayAddress":"rtsp:"}]' },
  addFlow4: { ...typed, example: [{ Specification: '甲', Unit: '吨' }] },
  addWorkSpace: { component: WorkItems },
  addProjectBasic: { component: Scales },
  form_table: {
    component: Table,
    list: true,
    example: ({ list }: FieldOf<'form_table'>) => [Object.fromEntries((list ?? []).map(column => [columnOf(column).code, '甲']))]
  },
  payType: { component: PaymentPlan, warning: planWarning }
}
