/** Constants of the client: file suffixes by type, texts by code, and colours. */
import { docExt, pptExt, txtExt, xlsExt } from '@/common/files'

/** Suffixes of stylesheets. */
export const cssExt = ['css']
/** Suffixes of scripts. */
export const jsExt = ['js']
/** Suffixes of models. */
export const model = ['rvt', 'max', 'pln']
/** Suffixes of layered pictures. */
export const PsdExt = ['psd']
/** Suffixes of vector graphics. */
export const AiExt = ['ai', 'cdr']
/** Suffixes of files of the pricing program. */
export const yqjz = ['yqjz']
/** Suffixes of all documents with text. */
export const docment = [...docExt, ...xlsExt, ...pptExt, ...txtExt, ...cssExt, ...jsExt, 'wps', 'mpp', 'pdf']

/** Names of a contract's instalments. */
export const Issue = ['预付款', '进度款', '结算款', '尾款']

/** The number of rows on a page of a list. */
export const items_per = 30

/** Background colours for people without a picture. */
export const avatarColor = '#ff5252 #ea80fc #90caf9 #448aff #b388ff #8c9eff #4dd0e1 #81c784 #ffa726 #b0bec5'.split(' ')
