import { mapOneOrMany } from './map-one-or-many';

/** Converts the data of an event from the server to a store action, or returns null if the data is invalid. */
export type ActionFactory<Args> = (args: Args) => object | null;

type Check = (args: unknown) => boolean;
type Action<Fields extends unknown[], Instance = object> = new (...fields: Fields) => Instance;
/**
 * A model class. `NoInfer` makes TypeScript determine `T` only from the action, so that a model that doesn't match the
 * action is an error.
 */
type Model<T> = new (record: any) => NoInfer<T>;
type ItemOf<T> = T extends (infer Item)[] ? Item : T;

export const acceptAnyArguments: Check = () => true;
export const hasValue: Check = Boolean;
export const isFilledList: Check = args => Array.isArray(args) && args.length > 0;

export function createArgumentCountCheck(count: number): Check {
  return args => Array.isArray(args) && args.length === count;
}

function createActionFactoryForValidArgs<Args>(isValid: Check, toAction: (args: Args) => object): ActionFactory<Args> {
  return args => (isValid(args) ? toAction(args) : null);
}

export function createNoPayloadActionFactory(isValid: Check, action: Action<[]>) {
  return createActionFactoryForValidArgs<void>(isValid, () => new action());
}

/**
 * Returns a function that creates an action from the data of a server event. The action receives the data unchanged.
 */
export function createPayloadActionFactory<T>(isValid: Check, action: Action<[T]>) {
  return createActionFactoryForValidArgs<T>(isValid, args => new action(args));
}

export function createModelActionFactory<T>(isValid: Check, action: Action<[T]>, model: Model<T>) {
  return createActionFactoryForValidArgs<T>(isValid, args => new action(new model(args)));
}

export function createModelListActionFactory<T>(isValid: Check, action: Action<[T[]]>, model: Model<T>) {
  return createActionFactoryForValidArgs<T[]>(isValid, args => new action(args.map(item => new model(item))));
}

/** Returns a function that creates an action from a server event with either one record or a list of records. */
export function createModelOrListActionFactory<T>(isValid: Check, action: Action<[T]>, model: Model<ItemOf<T>>) {
  return createActionFactoryForValidArgs<T>(isValid, args => new action(mapOneOrMany(args, item => new model(item))));
}

/**
 * Returns a function that creates an action from a server event. The event contains the action's arguments as a list.
 */
export function createArgumentsActionFactory<Fields extends unknown[]>(isValid: Check, action: Action<Fields>) {
  return createActionFactoryForValidArgs<Fields>(isValid, args => new action(...args));
}

/**
 * Returns a function that creates an action from a server event. The event contains the action's arguments as a list,
 * whose first value is converted to an instance of `model`.
 */
export function createModelAndArgumentsActionFactory<T, Rest extends unknown[]>(
  isValid: Check,
  action: Action<[T, ...Rest]>,
  model: Model<ItemOf<T>>,
) {
  const toModel = (item: unknown) => new model(item);
  return createActionFactoryForValidArgs<[T, ...Rest]>(
    isValid,
    ([first, ...rest]) => new action(mapOneOrMany(first, toModel), ...rest),
  );
}

/**
 * Returns a function that creates an action from a server event. The event's list is converted to a record: with the
 * names 'id' and 'count', `[7, 2]` becomes `{ id: 7, count: 2 }`.
 */
export function createListToRecordActionFactory<T, Names extends (keyof T)[]>(
  isValid: Check,
  action: Action<[T]>,
  ...names: Names
) {
  return createActionFactoryForValidArgs<{ [Index in keyof Names]: T[Names[Index]] }>(
    isValid,
    args => new action(Object.fromEntries(names.map((name, index) => [name, args[index]])) as T),
  );
}

/**
 * Returns a function that creates an action from a server event. The action's arguments are the named fields of the
 * event's record.
 */
export function createFieldsToArgumentsActionFactory<T extends object, Name extends keyof T>(
  isValid: Check,
  action: Action<any[], T>,
  ...names: Name[]
) {
  return createActionFactoryForValidArgs<Pick<T, Name>>(isValid, args => new action(...names.map(name => args[name])));
}
