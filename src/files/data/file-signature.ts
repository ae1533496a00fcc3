export interface DetectedFileType {
  /** Without a dot. */
  ext: string;
  mime: string;
}

/** What a matching rule says of the type replaces what was said before it. */
export interface SignatureRule extends Partial<DetectedFileType> {
  type: 'equal' | 'notEqual' | 'contains' | 'notContains' | 'and' | 'or' | 'default' | 'binary';
  start?: number;
  /** The first byte that is not looked at. */
  end?: number;
  /** Two small hexadecimal digits each. */
  bytes?: string;
  rules?: SignatureRule[];
  desc?: string;
}

/** How the files of a format begin. */
export interface FileSignature extends Partial<DetectedFileType> {
  type: string;
  rules: SignatureRule[];
  desc?: string;
}

type Match = Partial<DetectedFileType> | undefined;

export function toHex(bytes: Iterable<number>) {
  return Array.from(bytes, byte => byte.toString(16).padStart(2, '0')).join('');
}

/** The first signature that fits the file's beginning decides. */
export function detectFileType(beginning: Uint8Array, signatures: readonly FileSignature[]) {
  const hex = toHex(beginning);
  for (const signature of signatures) {
    const found = match({ ...signature, type: 'and' }, hex);
    if (found) return found as DetectedFileType;
  }
  return undefined;
}

function match(rule: SignatureRule, hex: string): Match {
  const found = evaluate(rule, hex);
  const { ext, mime } = rule;
  return found && { ...(ext && { ext }), ...(mime && { mime }), ...found };
}

function evaluate({ type, start = 0, end = Infinity, bytes = '', rules = [] }: SignatureRule, hex: string): Match {
  const when = (holds: boolean) => (holds && start >= 0 ? {} : undefined);
  const range = hex.slice(start * 2, end * 2);
  switch (type) {
    case 'equal':
      return when(range === bytes);
    case 'notEqual':
      return when(range !== bytes);
    case 'contains':
      return when(range.includes(bytes));
    case 'notContains':
      return when(!range.includes(bytes));
    case 'binary':
      // No text holds a byte below the tabulator.
      return when(/^(..)*?0[0-8]/.test(range));
    case 'and':
      return matchAll(rules, hex);
    case 'or':
      return rules.length ? matchFirst(rules, hex) : {};
    default:
      return {};
  }
}

function matchAll(rules: SignatureRule[], hex: string) {
  const gathered: Match = {};
  for (const rule of rules) {
    const found = match(rule, hex);
    if (!found) return undefined;
    Object.assign(gathered, found);
  }
  return gathered;
}

function matchFirst(rules: SignatureRule[], hex: string) {
  for (const rule of rules) {
    const found = match(rule, hex);
    if (found) return found;
  }
  return undefined;
}
