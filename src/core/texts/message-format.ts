export type MessageParams = Record<string, string | number | boolean | null | undefined>;

type Piece = string | { name: string; kind?: string; branches: Map<string, Piece[]> };

const plainText = /[^{}]+/y;
const placeholder = /\{\s*(\w+)\s*(?:,\s*(plural|select)\s*,)?/y;
const branch = /\s*([^\s{}]+)\s*\{/y;
const closingBrace = /\s*\}/y;

/**
 * Reads the part of ICU's message format that texts may use: "{name}", "{kind, select, a {…} other {…}}" and
 * "{count, plural, =0 {…} one {# …} other {# …}}". Throws when the text can't be read; the function that it answers
 * throws when a parameter is missing.
 */
export function compileMessage(text: string, language: string) {
  const pieces = parse(text);

  const write = (pieces: Piece[], params: MessageParams, count?: number): string =>
    pieces
      .map(piece => {
        if (typeof piece === 'string') {
          return count === undefined ? piece : piece.replaceAll('#', () => numbersOf(language).digits.format(count));
        }
        const { name, kind, branches } = piece;
        if (!(name in params)) throw new Error(`"${name}" is missing.`);
        const value = params[name];
        if (!kind) return String(value ?? '');
        if (kind === 'select') return write(branches.get(String(value)) ?? branches.get('other')!, params);
        const form = numbersOf(language).plurals.select(Number(value));
        return write(branches.get(`=${value}`) ?? branches.get(form) ?? branches.get('other')!, params, Number(value));
      })
      .join('');

  return (params: MessageParams) => write(pieces, params);
}

function parse(text: string) {
  let position = 0;

  const take = (pattern: RegExp) => {
    pattern.lastIndex = position;
    const match = pattern.exec(text);
    if (match) position = pattern.lastIndex;
    return match;
  };
  const expect = (condition: unknown) => {
    if (!condition) throw new SyntaxError(`The text can't be read at ${position}.`);
  };

  const readPieces = () => {
    const pieces: Piece[] = [];
    for (let match; (match = take(plainText) ?? take(placeholder));) {
      const [whole, name, kind] = match;
      pieces.push(name ? { name, kind, branches: readBranches(kind) } : whole);
    }
    return pieces;
  };
  const readBranches = (kind?: string) => {
    const branches = new Map<string, Piece[]>();
    for (let match; kind && (match = take(branch)); expect(take(closingBrace))) branches.set(match[1], readPieces());
    expect((!kind || branches.has('other')) && take(closingBrace));
    return branches;
  };

  const pieces = readPieces();
  expect(position === text.length);
  return pieces;
}

const numbers: Record<string, { plurals: Intl.PluralRules; digits: Intl.NumberFormat }> = {};

const numbersOf = (language: string) =>
  (numbers[language] ??= { plurals: new Intl.PluralRules(language), digits: new Intl.NumberFormat(language) });
