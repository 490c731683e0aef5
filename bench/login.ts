import type { Locator, Page } from 'playwright-core'

/** Logs in and opens the first project. Returns the menu entry of the side stations. */
export async function openProject(page: Page): Promise<Locator> {
  await page.fill('[placeholder=请输入姓名]', 'site')
  await page.fill('[placeholder=请输入密码]', 'demo123')
  await page.getByRole('button', { name: '登 录' }).tap()
  await page.locator('main .card').first().tap()
  return page.locator('.menu button:visible', { hasText: '旁站' })
}
