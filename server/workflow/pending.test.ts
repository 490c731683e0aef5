/*
 * Checks that a record under approval refuses changes. The first test goes through the record
 * types that have approvals, tries their writing actions on pending rows, and compares those that
 * weren't refused with the list in `possible`. The second takes indirect ways to a pending record,
 * such as a repeated form, the plan around a task or a separate address for attachments. Both
 * recognise a refusal by its message, and share the callers that are set up once.
 */
import { beforeAll, expect, test } from 'vitest'
import type { Caller } from '../testing'
import { project, setUpApprovals } from './testing'

/**
 * Has to equal the text that `mustNotBePending` builds with its default name.
 */
const refusal = '该数据正在审批中，不能修改或删除'

let here: Awaited<ReturnType<typeof setUpApprovals>>
/**
 * Both are undefined until `beforeAll` has run; the casts only satisfy the type checker.
 */
let [admin, site] = [] as Caller[] as [Caller, Caller]
beforeAll(async () => {
  here = await setUpApprovals()
  ;({ admin, site } = here)
})

/** What users can do with a pending record, by its type. Archiving, and linking to model elements, is always possible. */
const possible = {
  ProjectForm: ['PUT {ID}/IsRead'],
  ProjectMeetingSummary: ['POST {ID}/Readed', 'POST {ID}/Reminders'],
  ProjectOther: [
    ...['POST {ID}/TransferTask/1', 'POST {ID}/TransferTask/2', 'POST {ID}/Reminders', 'POST {ID}/RemindersPrincipal'],
    'POST {ID}/MoveUpDown/{num}'
  ],
  ProjectReportApproval: ['PUT {ID}/Circulate', 'PUT {ID}/MoveUpDown/{num}']
}

test('a pending record of any type accepts only what its approvers do not decide about', async () => {
  const [{ areas }, { homeOf }, { archiving }] = [await import('../areas'), await import('../area'), await import('../archive')]
  const found: Record<string, string[]> = {}
  for (const { rows, address, actions } of areas) {
    const entity = rows?.entity ?? ''
    // Types without approvals are left out, because their `AuditStatus` can mean something else
    // and doesn't block changes.
    if (!rows || !homeOf(rows)?.rules.approval) continue
    const scope = entity.startsWith('Orz') ? admin.OrzID : project
    const own = Object.keys(actions).filter(action => /^(POST|PUT|DELETE) .*\{ID\}/.test(action))
    // The set keeps an area's own `PUT {ID}` from being tried, and listed, twice.
    for (const action of new Set([...own, 'PUT {ID}', 'DELETE {ID}', 'PUT {ID}/Relation'])) {
      // The record belongs to the caller, so that a refusal for another reason doesn't hide the
      // one tested here.
      const fields = { Name: '一号楼', AuditStatus: 1, CreatedBy: admin.UserID, UserID: admin.UserID }
      // Each action gets a new row, so earlier ones can't influence it. The ID is filled in before
      // the other placeholders, which all become 1: 'PUT {ID}/MoveUpDown/{num}' gives `PUT` and
      // '<the ID>/MoveUpDown/1'.
      const [method = '', path = ''] = action
        .replace('{ID}', here.insert(entity, scope, fields))
        .replaceAll(/\{.+?\}/g, '1')
        .split(' ')
      const body = { Name: '二号楼', RelationComponent: '[]' }
      // Any answer except the refusal and 501 (not implemented) counts as possible, even another
      // error. An action that lacks the check therefore appears in `found`.
      const { status, data } = await admin.call<{ Message?: string }>(method, `/api/${scope}/${address}/${path}`, body)
      if (action.endsWith('Relation') || action in archiving.actions) expect(data.Message).not.toBe(refusal)
      else if (data.Message !== refusal && status !== 501) found[entity] = [...(found[entity] ?? []), action]
    }
  }
  // Fails in both directions: if an action is newly possible, and if a listed one is now refused.
  expect(found).toEqual(possible)
})

test("a pending record can't be changed in a roundabout way either", async () => {
  const api = `/api/Pro/${project}`
  const send = async (method: string, path: string, body: object) =>
    (await site.call<{ ID: string; Message?: string }>(method, `${api}/${path}`, body)).data
  // Sets the state directly, without a template or approvers.
  const pend = (entity: string, id: string) => here.server.rows.table(entity).update(id, { AuditStatus: 2 })

  // By repeating the form that has added it.
  const station = { Name: '一号楼', ClientKey: 'station' }
  pend('ProjectSideStation', (await send('POST', 'ProjectSideStation', station)).ID)
  // The same `ClientKey` leads to the existing row, so this is an edit and not a second station.
  expect(await send('POST', 'ProjectSideStation', { ...station, Name: '二号楼' })).toEqual({ Message: refusal })

  // Through the plan that contains the task. Its form also sends the tasks that haven't changed.
  const plan = await send('POST', 'ProjectPlan', { Name: '基坑', ProjectOthers: [{ Title: '降水', StartDateTime: '2026-03-05T08:00:00' }] })
  const [work] = (plan as unknown as { ProjectOthers: { ID: string }[] }).ProjectOthers
  pend('ProjectOther', work?.ID ?? '')
  const edit = (change: object) => send('PUT', `ProjectPlan/${plan.ID}`, { Name: '基坑', ProjectOthers: [{ ...work, ...change }] })
  // The message names the task, because the request addresses the plan and the user couldn't tell
  // otherwise which part is blocked.
  const part = { Message: '任务「降水」正在审批中，不能修改或删除' }
  expect(await edit({ Title: '支护' })).toEqual(part)
  // The same time in another notation is no change, so the plan is saved.
  expect(await edit({ StartDateTime: '2026-03-05 08:00' })).toMatchObject({ ID: plan.ID })
  expect(await send('PUT', `ProjectPlan/${plan.ID}/Other/${work?.ID}`, { Title: '支护' })).toEqual(part)
  expect(await send('POST', `ProjectOther/${work?.ID}/TransferTask/2`, {})).toEqual({ Message: refusal })

  const report = here.insert('ProjectReportFile', project, { Name: '月报', AuditStatus: 1 })
  expect(await send('POST', `ProjectReportFileAnnex/${report}/AddAnnex`, { AnnexFile: '[{"FileID":"f"}]' })).toEqual({ Message: refusal })

  // Samples are sent for testing meanwhile, which is noted in the same record.
  const sample = here.insert('ProjectSampleTestimony', project, { Code: 'QY-01', SampleName: '混凝土试块', AuditStatus: 2 })
  // Code and name are repeated with their stored values and only the date is new, so the check has
  // to compare values and not just look at which fields are sent.
  const sent = { Code: 'QY-01', SampleName: '混凝土试块', SendSampleDate: '2026-03-06' }
  expect(await send('PUT', `ProjectSampleTestimony/${sample}`, sent)).toMatchObject(sent)
  // Field names are case-insensitive.
  for (const change of [{ Code: 'QY-02' }, { code: 'QY-02' }])
    expect(await send('PUT', `ProjectSampleTestimony/${sample}`, { ...sent, ...change })).toEqual({ Message: refusal })
})
