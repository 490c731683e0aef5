/**
 * The helpers that all pages of the desktop client share. Functions of the app are exported under the client's names for them. Functions
 * that JavaScript has by now are left out: `at`, `insert` (`toSpliced`), `isContains` (`includes`), `unique` (`Set`).
 */

export { amountToCapitals as menoyToUppercase, isAmount as checkNum } from '@/common/capitals'
export {
  AlIconPic,
  DrawingExt,
  docExt,
  imgExt,
  pdfExt,
  pptExt,
  setFileUrl,
  txtExt,
  Voice,
  video,
  xlsExt,
  zipExt
} from '@/common/files'
export { MS_HOUR, wt } from '@/common/leaveDays'
export { getTextByJs, removeArrayRepeat as selectBy } from '@/common/lists'
export {
  AuditStatus,
  BasicTaskStatus,
  BidMethod,
  BidStatus,
  ContractState,
  NavType,
  PaymentType,
  ProjectPhase,
  RecordType
} from '@/common/status'
export { __tree, treeTableList } from '@/common/trees'
export { isGuid } from '@/utils/where'
export { tudingico } from '../../scene/pins'
export { createBridges } from '../bridges'
export { links } from '../links'
export { Al } from './al'
export * from './boxes'
export * from './browser'
export { checkEmail, checkIDCard, checkPhone } from './checks'
export * from './colours'
export * from './constants'
export * from './dates'
export * from './documentTree'
export { bytesToSize, dealImage, fileName, tableToExcel } from './files'
export * from './filters'
export * from './form'
export * from './formula'
export { InstanceInfo, Tab } from './frames'
export * from './freeze'
export type { Host } from './host'
export { AlIcon } from './icons'
export * from './json'
export * from './leave'
export * from './lists'
export { askMenus } from './menus'
export * from './messages'
export * from './navigation'
export { OnFile } from './onFile'
export * from './packed'
export * from './page'
export * from './pictures'
export { showimg } from './preview'
export * from './requests'
export { IsHasLimit, IsOrzNavLimit, IsSysNavLimit } from './rights'
export * from './site'
export * from './spreadsheets'
export { type Settings, start } from './start'
export * from './times'
export * from './values'
