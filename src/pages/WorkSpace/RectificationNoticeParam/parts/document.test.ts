/*
 * Checks that `withIssues` fills each placeholder, numbers the issues and escapes their titles.
 */
import { expect, test } from 'vitest'
import { withIssues } from './document'

test('the issues replace each placeholder of the document, as plain text', () => {
  // The second title contains `$&`, which a plain replacement string would expand to the matched
  // placeholder. It survives because a function supplies the replacement.
  const issues = [{ Title: '<img src=x onerror=alert(1)>' }, { Title: "合格率 $& < 80 % & '复检'" }]
  const html = withIssues('<b>{安全任务}</b><i>{安全任务}</i>', issues)
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  const lines = ['1、<img src=x onerror=alert(1)>', "2、合格率 $& < 80 % & '复检'"]
  expect([...body.querySelectorAll('p')].map(p => p.textContent)).toEqual([...lines, ...lines])
  expect(body.querySelector('img')).toBeNull()
  // Without issues the placeholder disappears.
  expect(withIssues('<p>{安全任务}</p>')).toBe('<p></p>')
})
