const colours = ['blue', 'orange', 'violet', 'teal', 'rose', 'olive'] as const;

/** The same colour for the same person or name, every time and on every screen. */
export function avatarColour(key: number | string | null | undefined) {
  const sum = [...String(key ?? '')].reduce((total, character) => total + character.codePointAt(0)!, 0);
  return colours[(typeof key === 'number' ? key : sum) % colours.length];
}
