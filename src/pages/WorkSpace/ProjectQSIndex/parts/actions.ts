/** The actions in the menu of an issue. */
import { deleteIssue, PassQSProblem } from '@/api/ProjectQSIndex'
import { emitChange } from '@/common/changes'
import { createGoBack } from '@/common/pages'
import { $tip } from '@/common/tip'
import { type Issue, issueStates } from '@/entities/issue'
import { confirmDeletion, showConfirm } from '@/runtime/dialogs'
import { openPage } from '@/runtime/stack'
import type { Action } from '@/shapes/area/area'
import { publish } from './publish'

/**
 * The states decide which actions are refused.
 */
const { draft, completed } = issueStates
const caption = '温馨提示！'

/**
 * Publishes an issue that is already saved, by way of the dialog in `publish`.
 */
export const publishing: Action<Issue> = {
  text: '发布问题',
  // Gives false for a draft, which lets the action run, and otherwise the message that explains
  // the refusal.
  refuse: ({ AuditStatus }) => AuditStatus !== draft && '该问题已经发布，无需重复发布',
  async run(issue, at) {
    const leave = createGoBack()
    // The issue exists already, so it is returned as it is instead of being saved first. Without a
    // publication, the page stays open and no success is reported. The change itself is announced
    // by `publish`.
    if (!(await publish(at, async () => issue))) return
    $tip.toast('发布成功')
    leave()
  }
}

/**
 * Closes an issue after a confirmation. Only completed issues are refused, so a draft can be
 * completed too.
 */
export const completing: Action<Issue> = {
  text: '完成问题',
  refuse: ({ AuditStatus }) => AuditStatus === completed && '该问题已经完成，无需重复完成!',
  async run({ ID }, { project: projectID, token: NavToken }) {
    if (!(await showConfirm({ caption, title: '完成后将结束本问题，并无法修改!', confirmText: '完成' }))) return
    const leave = createGoBack()
    await $tip.withLoading(PassQSProblem({ projectID, id: ID, ProjectState: 0, navtoken: NavToken }))
    // Sent after the request has finished, so that whoever reloads the issue gets its new state.
    emitChange({ kind: 'stale', id: ID })
    $tip.toast('提交成功')
    leave()
  }
}

/**
 * The order here is the order of the actions. Deletion has no `refuse`, so it doesn't depend on
 * the state of the issue.
 */
export const actions: Action<Issue>[] = [
  publishing,
  {
    text: '编辑问题',
    refuse: ({ AuditStatus }) => AuditStatus !== draft && '仅未发布的问题可以修改！',
    run({ ID }, { project: projectID, token: NavToken, query: { QSType, Sponsor } }) {
      // `pageType` and the ID tell the form page which issue to edit; type and sponsor are handed
      // on from the current page's query.
      const query = { ID, pageType: 'edit', QSType, Sponsor, ProjectID: projectID, navtoken: NavToken }
      openPage('/pages/WorkSpace/ProjectQSIndex/init-question/init-question', query)
    }
  },
  completing,
  {
    text: '删除',
    danger: true,
    async run({ ID, Title }, { project: projectID }) {
      if (!(await confirmDeletion(Title, { caption, title: '确定要删除吗?' }))) return
      const leave = createGoBack()
      await $tip.withLoading(deleteIssue({ projectID, id: ID }))
      // Unlike the actions above, this reports "removed" and not "stale", because there is no
      // record left to fetch.
      emitChange({ kind: 'removed', id: ID })
      leave()
    }
  }
]
