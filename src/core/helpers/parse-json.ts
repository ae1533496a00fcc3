/** Nothing when the text isn't JSON. */
export function parseJson<T>(text: string | null | undefined): T | null {
  try {
    return JSON.parse(text ?? 'null');
  } catch {
    return null;
  }
}
