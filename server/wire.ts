import type { Dayjs } from 'dayjs';

/** The type of a client model that is sent as JSON: it has no methods, and every field may be missing or null. */
export type Wire<T> = T extends Dayjs
  ? string
  : T extends readonly unknown[]
    ? { [Place in keyof T]: Wire<T[Place]> }
    : T extends object
      ? Fields<T> & ModelBrand<T>
      : T;

type Fields<T> = { [Name in keyof T as T[Name] extends Method ? never : Name]?: Wire<T[Name]> | null };

type Method = (...args: never) => unknown;

/**
 * Makes different models incompatible. Without this marker, a contact could be used as a team, because all fields are
 * optional.
 */
declare class ModelBrand<T> {
  private readonly model?: T;
}
