/** Custom forms, and the values that users have filled in. A form can have parts for later steps of its approval. */
import { parseList, parseRecord } from '@/entities/json'
import { type CustomRow, type CustomTable, formSummary } from '@/entities/workflow'
import { editConflict } from '@/utils/request/error'
import { area, duringApproval, type RequestContext, service } from '../../area'
import { throwHttpError } from '../../httpError'
import { isCreator, organisationMembers, type User } from '../../people'
import { type AnyRow, table } from '../../rows'
import { select } from '../../select'
import { current } from '../../workflow/flow'
import { approvalOf, isFree } from '../../workflow/model'
import { mustNotBePending } from '../../workflow/records'
import { maySee } from '../../workflow/view'

interface Form extends CustomTable {
  /** The roles that can send the form: all by default. */
  Roles?: string[]
}
interface Filled extends CustomRow {
  CreatedBy: string
  AuditStatus: number
}

const forms = table<Form>('OrzCustomizeTable')
const filled = table<Filled>('OrzCustomizeTableRow')

const findForm = (id: string, organisation: string): Form => forms.find(id, organisation) ?? throwHttpError('该表单不存在', 404)

function maySend({ Roles }: Form, user: User, organisation: string): boolean {
  const role = organisationMembers.all(organisation).find(({ UserID }) => UserID === user.ID)?.RoleID
  return !Roles || isCreator(user, organisation) || Roles.includes(role ?? '')
}

/** Whether the user can fill in this part of the form: only as an approver of the current step, if the part belongs to it. */
function fillsIn({ user }: RequestContext, main: string, part: string): boolean {
  const approval = approvalOf(main)
  return approval !== undefined && current(approval, user).step?.SysCustomizeTable_ID === part
}

const refuseChange = () => throwHttpError('当前节点不能修改该表单', 403)

/** Sending a form needs a permission. Its parts are filled in during the approval. */
function begin({ SysCustomizeTable_ID, Parent_ID }: Filled, call: RequestContext): undefined {
  const designed = findForm(SysCustomizeTable_ID, call.scope)
  if (Parent_ID && !fillsIn(call, Parent_ID, SysCustomizeTable_ID)) refuseChange()
  if (!Parent_ID && !maySend(designed, call.user, call.scope)) throwHttpError('该角色没有发起审批权限', 403)
  // Approvers of the same step may fill in its part at the same time. The app merges what they have entered.
  const isSame = (row: Filled) => row.Parent_ID === Parent_ID && row.SysCustomizeTable_ID === SysCustomizeTable_ID
  if (Parent_ID && filled.all(call.scope).some(isSame)) throwHttpError(editConflict, 409)
}

/** Without an approval, only its author can edit a form. */
function guard(row: Filled, call: RequestContext): void {
  const { ID, SysCustomizeTable_ID, Parent_ID, CreatedBy, AuditStatus } = row
  const isOwn = !Parent_ID && CreatedBy === call.user.ID
  if ((isOwn && isFree(AuditStatus)) || fillsIn(call, Parent_ID ?? ID, SysCustomizeTable_ID)) return
  // Its author may not know that the approval has started, if the response was lost.
  if (isOwn) mustNotBePending(filled, row)
  refuseChange()
}

/** Filled-in forms are visible to their authors, and to those who take part in the approval. */
function mayRead({ ID, Parent_ID, CreatedBy }: Filled, { user, scope }: RequestContext): boolean {
  const approval = approvalOf(Parent_ID ?? ID)
  return CreatedBy === user.ID || isCreator(user, scope) || (approval !== undefined && maySee(approval, user))
}

/** A form that was returned to its applicant is corrected while its approval is pending. */
const summary = ({ SysCustomTableColumns: columns }: AnyRow | Filled) => parseRecord(formSummary(parseList(columns))) ?? {}

export default [
  service('OrzCustomizeTable', {
    'GET GetTableByID/{form}': call => findForm(call.form, call.scope),
    /** The permissions of the user's role for a form. An empty list means none. */
    'GET GetRoleModuleKey': ({ user, scope, query }) => {
      const designed = findForm(query('navToken') ?? '', scope)
      return maySend(designed, user, scope) ? [{ ID: designed.ID, NavToken: designed.ID, ModuleKey: 'ADD' }] : []
    }
  }),
  area(filled, {
    approval: { as: ['SysCustomizeTableRows'], summary, refresh: summary },
    visible: mayRead,
    beforeSave: (row, call, old) => (old ? { SysCustomizeTable_ID: old.SysCustomizeTable_ID, Parent_ID: old.Parent_ID } : begin(row, call)),
    guard,
    actions: {
      /** In a pending approval, `guard` allows it only at the step that fills in the form. */
      'PUT {ID}': duringApproval(call => call.change(call.record)),
      'GET {form}/GetRows': call => {
        const rows = filled.all(call.scope).filter(row => row.SysCustomizeTable_ID === call.form && mayRead(row, call))
        return select(rows, call).shown
      }
    }
  })
]
