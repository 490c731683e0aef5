/** The helpers that all pages of the desktop client share. What the app has already is the same here, under the client's name for it. */

export { uploadFile as YQSC } from '@/api/upload'
export { amountToCapitals as menoyToUppercase } from '@/common/capitals'
export { AlIconPic, docExt, imgExt, pdfExt, pptExt, setFileUrl, Voice, video, xlsExt } from '@/common/files'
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
export { __tree, treeClassList as toTree, treeTableList } from '@/common/trees'
export { changeJson as fromJson, parseList } from '@/entities/json'
export { request as Alajax } from '@/utils/request'
export { isGuid } from '@/utils/where'
export { colorRGBtoHex as colorHex, colorRgb } from '../../scene/elements'
export { tudingico } from '../../scene/pins'
export * from './boxes'
export * from './checks'
export * from './dates'
export * from './dialogs'
export * from './files'
export * from './filters'
export * from './form'
export * from './formula'
export * from './lists'
export * from './navigation'
export * from './preview'
export * from './values'
export { HtmlIframe, PicPreview2, VideoPreview2 } from './windows'
