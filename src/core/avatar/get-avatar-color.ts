const colors = ['blue', 'orange', 'violet', 'teal', 'rose', 'olive'] as const;

/** Returns the colour of an avatar. The same key, such as a person's id, has the same colour on every screen. */
export function getAvatarColor(key: number | string | null | undefined) {
  const sum = [...String(key ?? '').toUpperCase()].reduce((total, character) => total + character.codePointAt(0)!, 0);
  return colors[(typeof key === 'number' ? key : sum) % colors.length];
}
