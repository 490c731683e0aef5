/*
 * Declares the report list by itself, for the area and its move actions.
 */
import type { ReportApproval } from '@/entities/reportApproval'
import { defineSharedList } from '@/store/sharedLists'

export const listed = defineSharedList<ReportApproval>('projectManagement', 'SET_REPORTAPPROVALLIST', 'ReportApprovalList')
