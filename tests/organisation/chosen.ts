/** The browser tests that also run beside an organisation's own server: records, approvals and payments are stored there, too. */
import { beforeEach } from 'vitest'

const chosen = [
  / is stored once when the first response was lost$/,
  /^a retry after a lost response starts no second approval/,
  /^a planned amount is claimed, approved, invoiced and received/,
  /^a step that needs an amount can only be approved after it was entered$/
]

beforeEach(({ task, skip }) => skip(!chosen.some(name => name.test(task.name))))
