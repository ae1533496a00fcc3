/** A browser without room goes without. */
export function remember(key: string, value: string) {
  try {
    localStorage.setItem(key, value);
  } catch {
    localStorage.removeItem(key);
  }
}
