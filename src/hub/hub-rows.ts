import { build } from './build';

/** Turns a call's arguments into an action, or into nothing when they are in an unexpected form. */
export type Row<Args> = (args: Args) => object | null;

type Check = (args: unknown) => boolean;
type Action<Fields extends unknown[], Instance = object> = new (...fields: Fields) => Instance;
/** The action alone says what it carries; the model has to fit. */
type Model<T> = new (record: any) => NoInfer<T>;
type ItemOf<T> = T extends (infer Item)[] ? Item : T;

export const always: Check = () => true;
export const present: Check = Boolean;
export const filled: Check = args => Array.isArray(args) && args.length > 0;

export function exactly(count: number): Check {
  return args => Array.isArray(args) && args.length === count;
}

function row<Args>(check: Check, toAction: (args: Args) => object): Row<Args> {
  return args => (check(args) ? toAction(args) : null);
}

export function none(check: Check, action: Action<[]>) {
  return row<void>(check, () => new action());
}

export function asSent<T>(check: Check, action: Action<[T]>) {
  return row<T>(check, args => new action(args));
}

export function one<T>(check: Check, action: Action<[T]>, model: Model<T>) {
  return row<T>(check, args => new action(new model(args)));
}

export function each<T>(check: Check, action: Action<[T[]]>, model: Model<T>) {
  return row<T[]>(check, args => new action(args.map(item => new model(item))));
}

/** A record or a list, whichever comes. */
export function built<T>(check: Check, action: Action<[T]>, model: Model<ItemOf<T>>) {
  return row<T>(check, args => new action(build(args, item => new model(item))));
}

/** A list whose values are the action's fields. */
export function inOrder<Fields extends unknown[]>(check: Check, action: Action<Fields>) {
  return row<Fields>(check, args => new action(...args));
}

/** The same, with a record in the first place. */
export function firstBuilt<T, Rest extends unknown[]>(
  check: Check,
  action: Action<[T, ...Rest]>,
  model: Model<ItemOf<T>>,
) {
  const make = (item: unknown) => new model(item);
  return row<[T, ...Rest]>(check, ([first, ...rest]) => new action(build(first, make), ...rest));
}

/** A list whose values become the named fields of one record. */
export function record<T, Names extends (keyof T)[]>(check: Check, action: Action<[T]>, ...names: Names) {
  return row<{ [Place in keyof Names]: T[Names[Place]] }>(
    check,
    args => new action(Object.fromEntries(names.map((name, place) => [name, args[place]])) as T),
  );
}

/** A record whose named fields are the action's, in this order. */
export function fieldsNamed<T extends object, Name extends keyof T>(
  check: Check,
  action: Action<any[], T>,
  ...names: Name[]
) {
  return row<Pick<T, Name>>(check, args => new action(...names.map(name => args[name])));
}
