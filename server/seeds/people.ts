/** The people in the organisation and on its sites. */
import type { User } from '../people'
import { stableId } from './make'

/** The organisation's departments. The first person of each is its head. */
export const staff = {
  总经理办公室: { 何志强: '总经理', 沈佩文: '副总经理', 石明远: '总工程师' },
  工程监理部: {
    李慧敏: '部门经理',
    王建国: '总监理工程师',
    赵文博: '专业监理工程师',
    孙晓燕: '安全监理工程师',
    吴振宇: '机电监理工程师',
    丁卫东: '专业监理工程师',
    郑海涛: '监理员',
    冯雨晴: '资料员'
  },
  造价咨询部: { 陈思远: '部门经理', 许静怡: '造价工程师', 蒋明哲: '造价工程师', 唐佳颖: '造价员', 高一鸣: '造价员' },
  招标代理部: { 林若溪: '部门经理', 罗子昂: '招标专员', 谢婉婷: '招标专员' },
  投资咨询部: { 潘书航: '部门经理', 秦可欣: '咨询工程师' },
  财务部: { 邓丽华: '部门经理', 曹志远: '会计' },
  人事行政部: { 夏雨薇: '部门经理', 白晓峰: '行政专员' }
} as const

/** People on site who work for other companies. */
export const partners = {
  临溪新城建设投资有限公司: { 方国平: '项目负责人', 袁莉: '工程部经理', 邱振华: '现场代表' },
  临溪建工集团有限公司: { 周立群: '项目经理', 马超群: '生产经理', 胡晓明: '质量员', 田家兴: '安全员', 江海波: '施工员' },
  望山建筑设计研究院: { 汪思齐: '设计负责人', 傅雅琴: '结构工程师' },
  云岭钢结构工程有限公司: { 彭刚: '项目经理', 贺小龙: '安装队长' },
  澄江幕墙装饰有限公司: { 葛春来: '项目经理' },
  望山湖水务有限公司: { 霍志远: '工程部经理' },
  北苑人才住房有限公司: { 柴丽娜: '合约主管' }
} as const

type NamesIn<T> = { [Group in keyof T]: keyof T[Group] }[keyof T]
export type Name = NamesIn<typeof staff> | NamesIn<typeof partners>
export type Unit = keyof typeof partners | typeof company

export const company = '岩帆工程咨询有限公司'
export const subsidiary = '临溪岩帆造价咨询有限公司'
export const companyID = stableId(company)
export const subsidiaryID = stableId(subsidiary)

/** The users who can log in, by login name. */
export const accounts = { admin: '何志强', site: '王建国', boss: '李慧敏' } as const

/** Returns the department of a person in the organisation, or the company of another person. */
export const departOf = (name: Name): string => Object.entries({ ...staff, ...partners }).find(([, group]) => name in group)?.[0] ?? ''

/** Returns the people of a department or a company. The first one is its head. */
export const peopleOf = (depart: string): Name[] => Object.keys({ ...staff, ...partners }[depart] ?? {}) as Name[]

export const positions = Object.assign({}, ...Object.values(staff), ...Object.values(partners)) as Record<Name, string>
export const names = Object.keys(positions) as Name[]

export const userByName = (UserName: Name): User => ({ ID: stableId('user', UserName), UserName })

/** Several people in the format of a record's field. */
export const peopleJson = (...chosen: Name[]): string =>
  JSON.stringify(chosen.map(UserName => ({ UserID: userByName(UserName).ID, UserName })))
/** Firms on a project's site, each a department of the project. */
export const units = (project: string, ...chosen: string[]): string =>
  JSON.stringify(chosen.map(UserName => ({ UserID: stableId(project, UserName), UserName })))
