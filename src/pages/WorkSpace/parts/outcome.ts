import { paceOf } from '@/entities/plan'
import type { Tender } from '@/entities/tender'

/** Whether a tender ended early, on time or late. */
export const outcome = ({ PlanEndDateTime, ActualEndDateTime }: Tender): string => paceOf(PlanEndDateTime, ActualEndDateTime)?.text ?? ''
