/** All shared helpers under one name. What uses a few of them imports those from their own modules. */
import { changeJson } from '@/entities/json'
import * as dates from './dates'
import * as files from './files'
import * as lists from './lists'
import * as menu from './menu'
import * as menuTables from './menuTables'
import * as money from './money'
import * as pages from './pages'
import * as status from './status'
import { __tree, SpliceListMenu } from './trees'

export const global = {
  changeJson,
  __tree,
  SpliceListMenu,
  ...dates,
  Date: dates.dayText,
  ...files,
  ...lists,
  ...menu,
  ...menuTables,
  ...money,
  ...pages,
  ...status
}
