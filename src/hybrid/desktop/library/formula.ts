import { evaluate } from '@/forms/formList/expression'

/** Returns the result of a formula such as "(1+2)*3", and `undefined` for an empty text. Throws if it isn't a formula. */
export const FormulaParsing = (formula: string): number | undefined =>
  formula.trim() ? Number(evaluate(formula.replaceAll('（', '(').replaceAll('）', ')'), () => undefined)) : undefined
