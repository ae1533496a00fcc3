import { refuse } from './refusal';

type Check<T> = (value: unknown) => value is T;

export const anything: Check<unknown> = (_): _ is unknown => true;
export const text = (value: unknown): value is string => typeof value === 'string';
export const filled = (value: unknown): value is string => text(value) && !!value.trim();
export const flag = (value: unknown): value is boolean => typeof value === 'boolean';
export const whole = (value: unknown): value is number => Number.isInteger(value);
export const record = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const list =
  <T>(check: Check<T>) =>
  (value: unknown): value is T[] =>
    Array.isArray(value) && value.every(check);

export const optional =
  <T>(check: Check<T>) =>
  (value: unknown): value is T | null | undefined =>
    value === undefined || value === null || check(value);

/** A member of a numeric enumeration. */
export const oneOf =
  <T extends number>(members: Record<string, string | T>) =>
  (value: unknown): value is T =>
    typeof value === 'number' && Object.values(members).includes(value as T);

/** Gives a request's body its type, or answers 400 when a field is missing or wrong. */
export function read<T extends object>(body: unknown, fields: { [K in keyof T]: Check<T[K]> }): T {
  if (!record(body)) return refuse(400, 'The request needs a body.');
  for (const [name, check] of Object.entries<Check<unknown>>(fields)) {
    if (!check(body[name])) refuse(400, `The field "${name}" is missing or wrong.`);
  }
  return body as T;
}

/** A body that is nothing but a list. */
export const listIn = <T>(body: unknown, check: Check<T>) =>
  list(check)(body) ? body : refuse(400, 'The request needs a list.');

/** A body that is nothing but a number. */
export const numberIn = (body: unknown) => (whole(body) ? body : refuse(400, 'The request needs a whole number.'));

/** Reads a number out of the path or the query. */
export function idIn(params: unknown, name = 'id') {
  const id = Number((params as Record<string, string>)[name]);
  return Number.isInteger(id) ? id : refuse(400, `The address needs a whole number as its ${name}.`);
}
