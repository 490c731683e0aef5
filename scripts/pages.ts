/** Lists the pages that the app knows by name but that have no file yet. */
import { existsSync } from 'node:fs'
import { routes } from '../src/pages/routes.ts'

/** Known by name only: the app says that they aren't open yet. */
const closed = [
  '/pages/WorkSpace/MonthlyReport/addMonthlyReport',
  '/pages/WorkSpace/NewWeeklyMonthlyParam/Detail',
  '/pages/WorkSpace/NewWeeklyMonthlyParam/addNewWeeklyMonthlyParam',
  '/pages/WorkSpace/OtherUp/planDetail/editPlan/editPlan'
]
const wanted = routes.filter(path => !closed.includes(path))
const missing = wanted.filter(path => !['.vue', '.ts'].some(ending => existsSync(new URL(`../src${path}${ending}`, import.meta.url))))

for (const path of missing) console.log(path)
console.log(`${wanted.length - missing.length} of ${wanted.length} pages are there`)
