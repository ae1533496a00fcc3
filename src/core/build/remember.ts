/** A browser without room goes without. Answers whether there was any. */
export function remember(key: string, value: string, storage = localStorage) {
  try {
    storage.setItem(key, value);
    return true;
  } catch {
    storage.removeItem(key);
    return false;
  }
}
