import { type MonoTypeOperatorFunction, filter } from 'rxjs';

type Part = string | number | boolean | null | undefined;

/** Drops a reply when the key, a value or a list of values, has changed since this call. A failure goes on. */
export function whileSame<Reply>(key: () => Part | readonly Part[]): MonoTypeOperatorFunction<Reply> {
  const asked = JSON.stringify(key());
  return filter(() => JSON.stringify(key()) === asked);
}
