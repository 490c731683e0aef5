/*
 * Checks contracts and their payments: amounts, instalments, unsaved input that survives a reload,
 * and totals. Where two users compete, two pages load the same data before either saves, so that
 * the second one works with outdated data. Its save has to be refused with a message, and only a
 * save after that may succeed. The tests work on the same stored contracts, so an instalment that
 * one test uses up is gone for the others.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { tap, visibleElement } from './login'
import {
  addRecord,
  field,
  fillField,
  findOverlay,
  logInAndOpen,
  openListed,
  openMenuEntry,
  pickAll,
  save,
  tapButton,
  tapMenuAction,
  waitForToast
} from './records'

/** Other tests add contracts, which come first. The screen is tall enough for the next page of the list. */
const openContracts = () => logInAndOpen('合同台账', 'site', { viewport: { width: 390, height: 2400 } })

test('a payment is exact to the cent, needs a confirmation above its plan, and only the first of two users gets an instalment', async () => {
  const page = await openContracts()
  const other = await openContracts()
  // Both forms are open and loaded before the first payment is saved. Otherwise the other page
  // would already know that the instalment is taken.
  for (const phone of [page, other]) {
    await tap(phone, '.card:has-text("消防工程合同")')
    await tapButton(phone, '发起合同支付申请')
    await visibleElement(phone, '.typed').waitFor()
  }
  const term = (await visibleElement(page, '.picks .on').innerText()).trim()
  const amount = visibleElement(page, '.typed input')
  // The field shows thousands separators, which `Number` would turn into `NaN`.
  const planned = Number((await amount.inputValue()).replaceAll(',', ''))
  await fillField(page, '产值金额', '1000000.1')
  // The output value changes the proposed amount. Waiting for that keeps the late change from
  // overwriting the amount that is typed next.
  await expect.poll(() => amount.inputValue()).not.toBe(planned.toLocaleString('en'))
  await amount.fill('1234.567')
  await amount.blur()
  await waitForToast(page, '最多保留2位小数')
  // The third decimal is reported but not rounded away: the user's number stays, with separators
  // added.
  expect(await amount.inputValue()).toBe('1,234.567')
  // One cent above the plan is the smallest excess, and must already ask for a confirmation. The
  // exact plan, saved further down, must not.
  await amount.fill(String(planned + 0.01))
  // The phone ends the app in the background: the typed amount comes back, not the planned one.
  await page.reload()
  await expect.poll(() => amount.inputValue()).toBe((planned + 0.01).toLocaleString('en'))
  await tapButton(page, '保 存')
  await visibleElement(page, 'text=固定期数支付合同单次申请超过该次预设金额').waitFor()
  await tapButton(page, '取消')
  await amount.fill(String(planned))
  await tapButton(page, '保 存')
  await waitForToast(page, '发起申请成功！')

  // The other user's page is out of date: the instalment still looks available there.
  expect(await visibleElement(other, '.picks .on').innerText()).toBe(term)
  // The same instalment is sent from the outdated page, and the server's present state decides.
  await tapButton(other, '保 存')
  await waitForToast(other, '该期次已被选过，请重新输入')

  // After it was revoked, it is applied for again with the same content.
  await visibleElement(page, 'a[aria-label=增加]').waitFor()
  // The link for adding shows that the app has left the form. Going back earlier would start from
  // the form instead.
  await page.goBack()
  await openMenuEntry(page, '支付管理')
  // The match is turned into a number through its text: a term such as 第3期 gives 3, and the
  // selector looks for "3 期".
  const payment = `.well:has-text("${Number(/\d+/.exec(term))} 期"):has-text("消防工程")`
  // Keeps only digits and the decimal point, so that a text like "1,234.50 元" becomes 1234.5.
  const appliedFor = async () =>
    Number((await visibleElement(page, '.card:has-text("消防工程合同") > .note b').innerText()).replaceAll(/[^\d.]/g, ''))
  // The sum is loaded after the payments.
  await expect.poll(appliedFor).toBeGreaterThan(planned)
  const before = await appliedFor()
  await tap(page, payment)
  await tapButton(page, '撤销')
  await tapButton(page, '撤销')
  // Exactly the revoked amount has to disappear from the sum, while the other payments stay in it.
  await expect.poll(appliedFor).toBe(before - planned)
  // The sums that the other user sees still contain the revoked payment.
  await visibleElement(other, '.picks button:text-is("第5期")').tap()
  // Another instalment is chosen, so the refusal comes from the outdated sums and not from an
  // instalment that is taken.
  await tapButton(other, '保 存')
  await waitForToast(other, '该数据刚被他人修改，请核对后重试')
  await tap(page, `${payment}:has(.s5)`)
  await tapButton(page, '发起合同支付申请')
  await expect.poll(() => field(page, '产值金额').locator('input').inputValue()).toBe('1,000,000.1')
  // The amount is the one that was applied for. It is not derived again from the output value,
  // which changed it when the form was first filled in.
  expect(await amount.inputValue()).toBe(planned.toLocaleString('en'))
})

test('after the phone has ended the app, an application still has the due date of its instalment', async () => {
  const page = await openContracts()
  await tap(page, '.card:has-text("消防工程合同")')
  await tapButton(page, '发起合同支付申请')
  await tap(page, '.picks button:text-is("第5期")')
  const due = () => field(page, '截止时间').innerText()
  const planned = await due()
  // Typing an amount leaves unsaved input for the reload to bring back.
  await visibleElement(page, '.typed input').fill('5')
  await page.reload()
  await waitForToast(page, '已恢复未保存的内容')
  // The date is read once without polling, which works because the message above appears when the
  // input has been restored.
  expect(await due()).toBe(planned)
})

test('a further progress payment is applied for as a share of its contract', async () => {
  const page = await openContracts()
  await tap(page, '.card:has-text("钢结构屋盖工程合同")')
  await tapButton(page, '发起合同支付申请')
  await tap(page, '.picks button:text-is("进度款")')
  // The form proposes the next number, 5. Number 4 is typed over it to provoke the refusal.
  expect(await field(page, '期次选择').locator('input').inputValue()).toBe('5')
  await fillField(page, '期次选择', '4')
  await page.getByLabel('申请比例（%）').fill('2.5')
  // 2.5 % of the contract's 46,800,000 is 1,170,000.
  await expect.poll(() => page.getByLabel('申请金额（元）').inputValue()).toBe('1,170,000')
  await tapButton(page, '保 存')
  await waitForToast(page, '该期次已被选过，请重新输入')
  // After the refusal only the number is corrected. The share stays in the form, and the payment
  // is listed with the same amount.
  await fillField(page, '期次选择', '5')
  await tapButton(page, '保 存')
  await waitForToast(page, '发起申请成功！')
  await visibleElement(page, 'a[aria-label=增加]').waitFor()
  await page.goBack()
  await openMenuEntry(page, '支付管理')
  await visibleElement(page, '.well:has-text("钢结构屋盖工程合同(进度款第5期)"):has-text("1,170,000.00")').waitFor()
})

test('a contract is added with its instalments, and the form for editing shows them', async () => {
  const page = await logInAndOpen('合同台账')
  await tap(page, 'a[aria-label=增加]')
  await fillField(page, '合同编号', 'HT-200')
  await fillField(page, '合约名称', '泛光照明工程合同')
  for (const choice of ['总价', '工程类']) await tap(page, `.picks button:text-is("${choice}")`)
  await fillField(page, '合同金额', '1234.5')
  // The amount in words follows the typed number before anything is saved: 1234.5 is 1234 yuan and
  // 5 jiao.
  await visibleElement(page, 'text=壹仟贰佰叁拾肆元伍角').waitFor()
  await tapButton(page, '添加')
  await tap(page, '.card:has-text("泛光照明工程合同")')
  await expect.poll(() => visibleElement(page, '.share').innerText()).toMatch(/1,234\.50/)
})

test('a contract that is paid at once instead of in instalments still is after the phone has ended the app', async () => {
  const page = await openContracts()
  await tap(page, '.card:has-text("舞台机械设备采购及安装合同")')
  await tapMenuAction(page, '编辑')
  await field(page, '支付类型').getByText('固定期数支付').tap()
  // The type is changed but not saved, so after the reload the restored choice has to win over the
  // stored 固定期数支付.
  await findOverlay(page).getByText('一次性支付', { exact: true }).tap()
  await page.reload()
  await waitForToast(page, '已恢复未保存的内容')
  await field(page, '支付类型').getByText('一次性支付').waitFor()
})

test('instalments that two users change at once are only saved with another sum than the contract after the second has seen it', async () => {
  const phones = [await openContracts(), await openContracts()] as const
  // The three instalments add up to the contract's 1000.
  const instalments = [400, 300, 300].map((PlanAmount, i) => ({ Issue: i + 1, PlanAmount }))
  const contract = { NO: 'HT-300', Name: '标识工程合同', ContractType: '总价', ContractCategory: '工程类', SignDate: '2026-12-01' }
  const plan = { ContractSignedMoney: 1000, PaymentType: 1, ProjectContractPayRecord: instalments }
  await addRecord(phones[0], 'ProjectContract', { ...contract, ...plan })
  const amounts = (page: Page) => visibleElement(page, '.plan').getByLabel('金额(元)')
  for (const [i, phone] of phones.entries()) {
    // The list was loaded before the contract was added.
    await phone.reload()
    await tap(phone, '.card:has-text("标识工程合同")')
    await tapMenuAction(phone, '编辑')
    // Each user moves 10 between two neighbouring instalments and keeps the sum at 1000. The first
    // enters 410, 290, 300 and the second 400, 310, 290.
    await amounts(phone)
      .nth(i)
      .fill(['410', '310'][i] ?? '')
    await amounts(phone)
      .nth(i + 1)
      .fill('290')
  }
  const [first, second] = phones
  await save(first)
  await waitForToast(first, '修改成功')
  // Together the changes give 410, 310, 290, which is 1010. Neither user has seen that sum, so the
  // save is refused and the form shows the excess of 10.00.
  await save(second)
  await waitForToast(second, '支付类型刚被他人修改，请核对')
  await field(second, '支付类型').getByText('累计分期金额超过合同金额（ 10.00 ）元').waitFor()
  // Back at 400, the sum is 1000 again and the save goes through.
  await amounts(second).first().fill('400')
  await save(second)
  await waitForToast(second, '修改成功')
  await tap(second, '.card:has-text("标识工程合同")')
  await tapMenuAction(second, '编辑')
  await expect
    .poll(() => amounts(second).evaluateAll(inputs => inputs.map(input => (input as HTMLInputElement).value)))
    .toEqual(['400', '310', '290'])
})

test('a material that another user has corrected is only removed once the user has seen that', async () => {
  const [first, second] = [await openContracts(), await openContracts()]
  const ProjectContractMaterials = ['螺纹钢', '水泥', '砂'].map(Name => ({ Name, Specification: '', SinglePrice: 90, Unit: '吨' }))
  const contract = { NO: 'HT-301', Name: '零星材料合同', ContractType: '总价', ContractCategory: '工程类', SignDate: '2026-12-01' }
  await addRecord(first, 'ProjectContract', { ...contract, ContractSignedMoney: 1000, PaymentType: 0, ProjectContractMaterials })
  for (const phone of [first, second]) {
    await phone.reload()
    await tap(phone, '.card:has-text("零星材料合同")')
    await tapMenuAction(phone, '编辑')
  }
  const pricesOf = (page: Page) => field(page, '材料信息').getByLabel('材料单价')
  const removeCement = () => field(second, '材料信息').getByLabel('删除第2行').tap()
  // The first user corrects the price of the cement, which the second user's page still shows as
  // 90.
  await pricesOf(first).nth(1).fill('500')
  await save(first)
  await waitForToast(first, '修改成功')
  await removeCement()
  // With the cement removed, the second row is now the sand.
  await pricesOf(second).nth(1).fill('95')
  await save(second)
  await waitForToast(second, '材料信息刚被他人修改，请核对')
  const shown = () => pricesOf(second).evaluateAll(inputs => inputs.map(input => (input as HTMLInputElement).value))
  // The refused save brings the cement back with its corrected price, and the second user's new
  // price for the sand is kept.
  await expect.poll(shown).toEqual(['90', '500', '95'])
  // Now the user has seen the 500, so the same removal is accepted.
  await removeCement()
  await save(second)
  await waitForToast(second, '修改成功')
  await tap(second, '.card:has-text("零星材料合同")')
  await tapMenuAction(second, '编辑')
  await expect.poll(shown).toEqual(['90', '95'])
})

test('the amount and the parties of an approved contract are read-only, and its other fields can be saved', async () => {
  const page = await logInAndOpen('合同台账')
  await openListed(page, '幕墙工程合同')
  await tapMenuAction(page, '编辑')
  // The hint has to appear in all three fields. The save below shows that they don't block a
  // change elsewhere in the form.
  for (const label of ['合同金额', '甲方单位', '乙方单位']) await field(page, label).getByText('已审核，请通过变更或补充协议修改').waitFor()
  await fillField(page, '合同简称', '幕墙')
  await save(page)
  await waitForToast(page, '修改成功')
})

test('a change names its contract, can reduce its amount, and has no instalments then', async () => {
  const page = await logInAndOpen('变更登记')
  await tap(page, 'a[aria-label=增加]')
  await fillField(page, '合同编号', 'BG-200')
  await fillField(page, '合约名称', '取消泛光照明')
  for (const choice of ['总价', '工程类']) await tap(page, `.picks button:text-is("${choice}")`)
  await fillField(page, '合同金额', '-5000')
  await visibleElement(page, 'text=欠伍仟元整').waitFor()
  // `count` doesn't wait. The amount in words has appeared by now, so the form has already taken
  // in the negative amount.
  expect(await page.locator('.plan [role=status], .plan .editor').count()).toBe(0)
  // The field has its own keys, because some phones offer no minus sign.
  await tap(page, '.van-key:has-text("完成")')
  await save(page)
  // The first save is refused for the missing contract. The rest of the input stays, so only the
  // contract is picked before saving again.
  await waitForToast(page, '关联合同没有填写')
  await pickAll(page, '关联合同', '幕墙工程合同')
  await save(page)
  await tap(page, '.card:has-text("取消泛光照明")')
  await visibleElement(page, '.cells > div:has-text("关联合同"):has-text("幕墙工程合同")').waitFor()
  expect(await visibleElement(page, '.share').innerText()).toContain('-5,000.00')
})

test('the summary of a contract shows the same totals as the ledger', async () => {
  const amountsIn = async (entry: string) => {
    const page = await logInAndOpen(entry)
    await openListed(page, '幕墙工程合同')
    // `allInnerTexts` returns an empty list if nothing is there yet, so the amounts have to be on
    // the page first.
    await visibleElement(page, '.share').waitFor()
    const texts = await page.locator('.share b').filter({ visible: true }).allInnerTexts()
    return texts.map(text => Number(text.replaceAll(',', '')))
  }
  const [signed, paid] = await amountsIn('合同台账')
  const parts = await amountsIn('合同数据汇总')
  // The summary starts with the contract's own pair of signed and paid amounts, the two that the
  // ledger shows first.
  expect(parts.slice(0, 2)).toEqual([signed, paid])
  // The summary lists three pairs and then a pair of totals. `sum(0)` adds the amounts at 0, 2 and
  // 4, `sum(1)` those at 1, 3 and 5, and they must equal the amounts at 6 and 7.
  const sum = (place: number) => [0, 2, 4].reduce((total, part) => total + (parts[part + place] ?? 0), 0)
  expect(parts.slice(6)).toEqual([sum(0), sum(1)])
})
