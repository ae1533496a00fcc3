/** Thrown anywhere in an area, it becomes the reply: a status and `{ message }`. */
export class Refusal extends Error {
  constructor(
    readonly statusCode: number,
    message: string,
  ) {
    super(message);
  }
}

export function refuse(statusCode: number, message: string): never {
  throw new Refusal(statusCode, message);
}

/** `found(team, 'No such team.')` answers 404 when there is nothing. */
export function found<T>(value: T | null | undefined, message: string): T {
  return value ?? refuse(404, message);
}

export function allow(condition: boolean, message = 'You may not do this.'): asserts condition {
  if (!condition) refuse(403, message);
}
