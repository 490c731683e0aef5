import { evaluate } from '@/forms/formList/expression'

/** What a sum in a text comes to: "(1+2)*3". Nothing for an empty text; what can't be understood throws. */
export const FormulaParsing = (formula: string): number | undefined =>
  formula.trim() ? Number(evaluate(formula.replaceAll('（', '(').replaceAll('）', ')'), () => undefined)) : undefined
