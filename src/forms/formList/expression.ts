/**
 * Conditions and formulas of forms, such as `x.QSType == "安全"` and `x.数量 * x.单价`. Organisations write them too:
 * they can read the form's values through `x`, and nothing else. Throws for any other syntax.
 */

/** Returns the value of a property of `x`. */
export type Read = (name: string) => unknown
type Expression = (x: Read) => unknown

/** Returns a record's own property, not an inherited one such as `constructor`. */
export function ownValue(record: object, name: string): unknown {
  // A Vue proxy registers a dependency when a property is read, but not in `Object.hasOwn`.
  // Reading first lets a computed condition notice a property that is added later.
  const value = (record as Record<string, unknown>)[name]
  return Object.hasOwn(record, name) ? value : undefined
}

/**
 * Strings and arrays offer only their `length`. A step after a missing value throws instead of
 * giving undefined.
 */
function member(value: unknown, name: string): unknown {
  if (value === null || value === undefined) throw new TypeError(`Nothing to take ${name} from`)
  if (typeof value === 'string' || Array.isArray(value)) return name === 'length' ? value.length : undefined
  return typeof value === 'object' ? ownValue(value, name) : undefined
}

/**
 * `[1, null, 2]` gives "1,,2". Null is empty only inside an array: alone it gives "null", while
 * undefined gives "".
 */
function toText(value: unknown): string {
  if (Array.isArray(value)) return value.map(entry => (entry === null ? '' : toText(entry))).join(',')
  return value === undefined || (typeof value === 'object' && value !== null) ? '' : String(value)
}

/**
 * Blank text, null and an empty array count as 0, but undefined is NaN. Only decimal notation is
 * read: "1e3" is 1000, "0x10" and "1,200" are NaN.
 */
function toNumber(value: unknown): number {
  if (typeof value === 'string') {
    if (!value.trim()) return 0
    return /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i.test(value) ? Number(value) : Number.NaN
  }
  if (Array.isArray(value)) return value.length > 1 ? Number.NaN : toNumber(value[0] ?? null)
  return typeof value === 'object' && value !== null ? Number.NaN : Number(value)
}

/**
 * Null and undefined equal each other and nothing else, not even 0 or "". Other operands of
 * different types are converted step by step: `true` and "1" become 1 and "1", then 1 and 1.
 */
function same(a: unknown, b: unknown): boolean {
  const missing = [a, b].filter(value => value === null || value === undefined).length
  if (missing) return missing === 2
  if (typeof a === typeof b) return a === b
  if (typeof a === 'boolean') return same(Number(a), b)
  if (typeof b === 'boolean') return same(a, Number(b))
  if (Array.isArray(a)) return same(toText(a), b)
  if (Array.isArray(b)) return same(a, toText(b))
  return toNumber(a) === toNumber(b)
}

const less = (a: unknown, b: unknown) => (typeof a === 'string' && typeof b === 'string' ? a < b : toNumber(a) < toNumber(b))
/**
 * `!less(b, a)` wouldn't do here: it is true if either side is NaN.
 */
const lessOrEqual = (a: unknown, b: unknown) => (typeof a === 'string' && typeof b === 'string' ? a <= b : toNumber(a) <= toNumber(b))

/**
 * Both operands are computed before the call. `||` and `&&` may skip the right one, so the parser
 * handles them itself.
 */
type Operator = (a: unknown, b: unknown) => unknown
/** Operators in ascending precedence, after `||` and `&&`. */
const levels: Record<string, Operator>[] = [
  { '==': same, '!=': (a, b) => !same(a, b), '===': (a, b) => a === b, '!==': (a, b) => a !== b },
  { '<': less, '<=': lessOrEqual, '>': (a, b) => less(b, a), '>=': (a, b) => lessOrEqual(b, a) },
  {
    '+': (a, b) => (typeof a === 'string' || typeof b === 'string' ? toText(a) + toText(b) : toNumber(a) + toNumber(b)),
    '-': (a, b) => toNumber(a) - toNumber(b)
  },
  {
    '*': (a, b) => toNumber(a) * toNumber(b),
    '/': (a, b) => toNumber(a) / toNumber(b),
    '%': (a, b) => toNumber(a) % toNumber(b)
  }
]
const prefixes: Record<string, (value: unknown) => unknown> = { '!': value => !value, '-': value => -toNumber(value), '+': toNumber }
const words: Record<string, unknown> = { true: true, false: false, null: null }

/**
 * Sticky, so a match must start at `lastIndex` and no unknown character is skipped. Numbers come
 * before single characters, or `.5` would be split.
 */
const token =
  /\s*(\d+(?:\.\d+)?|\.\d+|"(?:\\.|[^"\\])*"|'(?:\\.|[^'\\])*'|[\p{L}_$][\p{L}\p{M}\p{N}_$]*|\|\||&&|[=!]==?|[<>]=?|[-+*/%!().[\]])/uy
const isName = (text: string) => /^[\p{L}_$]/u.test(text)
const isQuoted = (text: string) => /^["']/.test(text)
const unquoted = (text: string) => text.slice(1, -1).replaceAll(/\\(.)/gs, '$1')

function tokens(text: string): string[] {
  const found: string[] = []
  // The shared pattern still has the position where the previous text ended.
  token.lastIndex = 0
  const end = text.trimEnd().length
  for (let at = 0; at < end; at = token.lastIndex) {
    const [, next] = token.exec(text) ?? []
    if (!next) throw new SyntaxError(`Not understood: ${text.slice(at)}`)
    found.push(next)
  }
  return found
}

/**
 * The nested functions take tokens from `rest` and return closures, so no value is read during
 * parsing. `rest` is reversed because `pop` takes from the end, and "" stands for the end of the
 * text.
 */
function parse(text: string): Expression {
  const rest = tokens(text).reverse()
  const next = () => rest.pop() ?? ''
  const peek = () => rest.at(-1) ?? ''
  const expect = (wanted: string) => {
    if (next() !== wanted) throw new SyntaxError(`${wanted} is missing in ${text}`)
  }

  function or(): Expression {
    let left = and()
    while (peek() === '||') {
      next()
      // The closure needs the present `left`, which is reassigned below: without the copy `a`, it
      // would call itself endlessly.
      const [a, b] = [left, and()]
      left = x => a(x) || b(x)
    }
    return left
  }
  function and(): Expression {
    let left = binary(0)
    while (peek() === '&&') {
      next()
      const [a, b] = [left, binary(0)]
      left = x => a(x) && b(x)
    }
    return left
  }
  // Operands come from the next level, which binds tighter: in `2 + 3 * 4`, the right side of `+`
  // is `3 * 4`. The loop groups from the left, so `9 - 4 - 3` is 2.
  function binary(level: number): Expression {
    const operators = levels[level]
    if (!operators) return prefixed()
    let left = binary(level + 1)
    while (Object.hasOwn(operators, peek())) {
      const operator = operators[next()] as Operator
      const [a, b] = [left, binary(level + 1)]
      left = x => operator(a(x), b(x))
    }
    return left
  }
  function prefixed(): Expression {
    const prefix = Object.hasOwn(prefixes, peek()) && prefixes[next()]
    if (!prefix) return primary()
    const operand = prefixed()
    return x => prefix(operand(x))
  }
  function primary(): Expression {
    const first = next()
    if (first === '(') {
      const inner = or()
      expect(')')
      return inner
    }
    if (first === 'x') return reference()
    if (Object.hasOwn(words, first)) return () => words[first]
    if (isQuoted(first)) return () => unquoted(first)
    if (!/^[.\d]/.test(first) || first === '.') throw new SyntaxError(`Not understood: ${first}`)
    return () => Number(first)
  }
  function reference(): Expression {
    const [code, ...steps] = path()
    if (code === undefined) throw new SyntaxError('x stands alone')
    return x => steps.reduce(member, x(code))
  }
  // Brackets take only quoted text, so names are fixed at parsing: `x["a b"]` is accepted, `x[0]`
  // throws.
  function path(): string[] {
    const names: string[] = []
    while (peek() === '.' || peek() === '[') {
      const bracket = next() === '['
      const name = next()
      if (bracket ? !isQuoted(name) : !isName(name)) throw new SyntaxError(`Not a name: ${name}`)
      names.push(bracket ? unquoted(name) : name)
      if (bracket) expect(']')
    }
    return names
  }

  const whole = or()
  if (rest.length) throw new SyntaxError(`Not understood: ${peek()}`)
  return whole
}

/**
 * The closures hold no values, so one serves all records. A text with an error isn't stored, and
 * throws again at each call.
 */
const parsed = new Map<string, Expression>()

export function evaluate(text: string, x: Read): unknown {
  let expression = parsed.get(text)
  if (!expression) {
    expression = parse(text)
    parsed.set(text, expression)
  }
  return expression(x)
}
