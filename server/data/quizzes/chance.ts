/** A number from 0 up to 1 that is always the same for the same numbers. */
export function chance(...numbers: number[]) {
  let mixed = 17;
  for (const number of numbers) {
    mixed = Math.imul(mixed ^ number, 0x9e3779b1);
    mixed ^= mixed >>> 15;
  }
  return (mixed >>> 0) / 2 ** 32;
}

export const shuffled = <T extends { id: number }>(items: T[], ...seed: number[]) =>
  items.toSorted((one, other) => chance(...seed, one.id) - chance(...seed, other.id));
