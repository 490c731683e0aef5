/*
 * Tests the form's row editors in a gallery page, without a server behind them. `open` loads the
 * gallery with an empty or a filled form and returns helpers: `field` finds an editor by its
 * label, and `value` reads what the form would hold from the JSON that the page prints. The tests
 * type into the one and compare the other.
 */
import { expect, test } from 'vitest'
import { openGallery } from './gallery'

async function open(state: 'add' | 'edit') {
  // The handler is passed along so that requests to the API are answered with 404 and never depend
  // on a server.
  const page = await openGallery(`/rows?state=${state}`, page =>
    page.route(
      url => url.pathname.startsWith('/api/'),
      route => route.fulfill({ status: 404 })
    )
  )
  return {
    page,
    field: (label: string) => page.locator('.van-field', { has: page.getByText(label, { exact: true }) }).first(),
    value: async (code: string) => JSON.parse((await page.locator('pre').textContent()) ?? '')[code]
  }
}

test("a payment plan is recalculated only when the contract's amount changes", async () => {
  const { page, field, value } = await open('edit')
  const plan = field('支付类型')
  await plan.getByText('累计分期金额少于合同金额（ 200,000.00 ）元').waitFor()
  // The two instalments make 800,000, which is 200,000 short of the contract's 1,000,000. Opening
  // the form must not adjust them.
  expect(await value('Plan')).toMatchObject([{ PlanAmount: 300_000 }, { PlanAmount: 500_000 }])

  // With 2,000,000 the amounts stay and only the ratios follow: 300,000 is 15 % and 500,000 is 25
  // %.
  await field('合同金额').locator('input').fill('2000000')
  await expect
    .poll(() => value('Plan'))
    .toMatchObject([
      { ID: 'p1', AuditStatus: 3, PlanAmount: 300_000, Ratio: 15 },
      { ID: 'p2', PlanAmount: 500_000, Ratio: 25 }
    ])
  // 15 % and 85 % make 100 %, so the warning about the sum has to go.
  await plan.getByLabel('比例(%)').nth(1).fill('85')
  await plan.getByText(/累计分期金额/).waitFor({ state: 'hidden' })

  await plan.getByText('固定期数支付', { exact: true }).tap()
  await page.getByText('一次性支付', { exact: true }).tap()
  // Paid instalments stay. The remaining amount becomes one instalment.
  await expect
    .poll(() => value('Plan'))
    .toMatchObject([
      { ID: 'p1', PlanAmount: 300_000 },
      { ID: 'p2', PlanAmount: 1_700_000 }
    ])
})

test('numbers are limited to two decimals, also while they are typed', async () => {
  const { field, value } = await open('add')
  const scale = field('项目类别').getByLabel('投资金额 (万元)')
  await scale.pressSequentially('12.345')
  // The third decimal is dropped while typing, not rounded.
  expect(await scale.inputValue()).toBe('12.34')
  await expect.poll(() => value('Scales')).toMatchObject([{ ProjectType: '住宅', InvestmentAmount: 12.34 }])
  await scale.fill('')
  await scale.pressSequentially('7.')
  // A trailing point has to survive, or the user could never type the decimals after it.
  expect(await scale.inputValue()).toBe('7.')
})

test('a table rejects an invalid phone number, and keeps the other fields of an edited row', async () => {
  const { page, field, value } = await open('edit')
  const contacts = field('联系人')
  await contacts.getByText('李敏').tap()
  await page.getByLabel('固定电话').fill('总机')
  await page.getByRole('button', { name: '确定' }).tap()
  await page.locator('.van-field__error-message', { hasText: '请输入正确的固定电话' }).waitFor()
  await page.getByLabel('固定电话').fill('0571-88886666')
  await page.getByRole('button', { name: '确定' }).tap()
  await contacts.getByText('0571-88886666').waitFor()
  // Only the phone number was edited, so `ID` and 姓名 must come through the dialog unchanged.
  expect(await value('Contacts')).toMatchObject([{ ID: 'k1', 姓名: '李敏', 固定电话: '0571-88886666' }])
})
