/** Fixed lists of the client: kinds of files by their suffixes, texts by their codes, colours. */
import { docExt, pptExt, txtExt, xlsExt } from '@/common/files'

export const cssExt = ['css']
export const jsExt = ['js']
export const model = ['rvt', 'max', 'pln']
export const PsdExt = ['psd']
export const AiExt = ['ai', 'cdr']
/** Files of the pricing program. */
export const yqjz = ['yqjz']
/** Whatever has text in it. */
export const docment = [...docExt, ...xlsExt, ...pptExt, ...txtExt, ...cssExt, ...jsExt, 'wps', 'mpp', 'pdf']

/** Instalments of a contract. */
export const Issue = ['预付款', '进度款', '结算款', '尾款']

/** Rows on a page of a list. */
export const items_per = 30

/** Behind the names of people without a picture. */
export const avatarColor = '#ff5252 #ea80fc #90caf9 #448aff #b388ff #8c9eff #4dd0e1 #81c784 #ffa726 #b0bec5'.split(' ')
