type Name = string | null | undefined;

const alphabet = new Intl.Collator('en', { sensitivity: 'accent' });

/** The order of names on every screen: letter case and blanks around them don't count, "á" stands beside "a". */
export function compareNames(a: Name, b: Name) {
  return alphabet.compare((a ?? '').trim(), (b ?? '').trim());
}
