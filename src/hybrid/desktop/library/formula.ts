import { evaluate } from '@/forms/formList/expression'

/** The result of a formula: "(1+2)*3". Nothing for an empty text; throws for anything else that is no formula. */
export const FormulaParsing = (formula: string): number | undefined =>
  formula.trim() ? Number(evaluate(formula.replaceAll('（', '(').replaceAll('）', ')'), () => undefined)) : undefined
