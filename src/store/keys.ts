/** Persisted values of the app core, with their initial values and lifetimes. */
import type { MenuEntry, OfficeEntry, WorkMenuItem } from '@/entities/menu'
import type { LoginUserInfo, NamedID } from '@/entities/user'
import { persistedRef, tabRef } from '@/runtime/storage'

export type Mode = 'QZ' | 'OA'
export type Theme = '' | 'dark'

/** The server's URL from the login page; empty before the first login. */
export const baseUrl = persistedRef('storage_BaseUrl', '', 'device')
/** The mode that the app starts in: project (QZ) or office (OA). */
export const mode = tabRef<Mode>('APPVERSIONSMANAGE', 'QZ', 'device')
export const theme = persistedRef<Theme>('$clientId_theme', '', 'device')
/** The account name of the last login. */
export const account = persistedRef<{ name: string }>('account', { name: '' }, 'device')
/** The push token of this phone. */
export const pushId = persistedRef('cid', '', 'device')

export const loginUser = persistedRef<LoginUserInfo | undefined>('LoginUserInfo_stor', undefined)
/** The organisation that is selected in the contacts. */
export const checkOrganization = tabRef<NamedID | undefined>('checkOrganization', undefined)
/** Whether the user has created the chosen organisation, and may see all its data. */
export const orzAdminStatus = tabRef('OrzAdminStatus', false)
/** The user's menu in the organisation. The office's records are grouped by its entries. */
export const userMenuKeys = tabRef<{ IsCreater: boolean; WorkNavList: OfficeEntry[] } | undefined>('UserMenuKeys', undefined)
/** The user's own record in the organisation. */
export const orzCurrentUser = tabRef<{ ID: string; [field: string]: unknown } | undefined>('OrzCurrentUser', undefined)
/** The options in the organisation's forms, by key, each as JSON text. */
export const orzSetting = tabRef<{ Key: string; Value: string }[]>('OrzSetting', [])

/** The project's menu, as a tree and as a flat list. */
export const workMenu = tabRef<WorkMenuItem[] | undefined>('work_menu', undefined, 'project')
export const kanbanList = tabRef<WorkMenuItem[]>('kanbanList', [], 'project')
export const homeMenu = tabRef<WorkMenuItem[] | undefined>('homeMenuList', undefined, 'project')
/** The entry that opens the surveillance video, shown as a banner. */
export const videoEntry = tabRef<WorkMenuItem | undefined>('PROJECT_VIDEO', undefined, 'project')
/** The menu entry opened last. */
export const menuDetail = tabRef<MenuEntry | undefined>('MenuDetail', undefined)
/** Menu entries opened lately, newest first. */
export const oldKeys = tabRef<WorkMenuItem[]>('OldKeys', [], 'project')
