const colours = ['blue', 'orange', 'violet', 'teal', 'rose', 'olive'] as const;

/** The same colour on every screen: a person's goes by the id, that of a thing by its id or its initials. */
export function avatarColour(key: number | string | null | undefined) {
  const sum = [...String(key ?? '').toUpperCase()].reduce((total, character) => total + character.codePointAt(0)!, 0);
  return colours[(typeof key === 'number' ? key : sum) % colours.length];
}
