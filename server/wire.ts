import type { Dayjs } from 'dayjs';

/**
 * One of the client's models as it travels: its fields, each of which may be absent or null, without its methods.
 * As a function's return type it refuses a misspelt field, a wrong value and the record of another model.
 */
export type Wire<T> = T extends Dayjs
  ? string
  : T extends readonly unknown[]
    ? { [Place in keyof T]: Wire<T[Place]> }
    : T extends object
      ? Fields<T> & RecordOf<T>
      : T;

type Fields<T> = { [Name in keyof T as T[Name] extends Method ? never : Name]?: Wire<T[Name]> | null };

type Method = (...args: never) => unknown;

/** With every field optional, a contact would pass for a team. The mark is private so that spreading drops it. */
declare class RecordOf<T> {
  private readonly model?: T;
}
