const colors = ['blue', 'orange', 'violet', 'teal', 'rose', 'olive'] as const;

/**
 * Returns the colour of an avatar. It depends only on the person's id, or on the id or initials of a team or item, so
 * that it is the same on every screen.
 */
export function getAvatarColor(key: number | string | null | undefined) {
  const sum = [...String(key ?? '').toUpperCase()].reduce((total, character) => total + character.codePointAt(0)!, 0);
  return colors[(typeof key === 'number' ? key : sum) % colors.length];
}
