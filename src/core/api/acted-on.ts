const failures = new WeakSet<object>();

/** For a failure that has led elsewhere, or that people have agreed to: there is nothing more to say or to try. */
export function markActedOn(failure: object) {
  failures.add(failure);
}

export function isActedOn(failure: unknown) {
  return failures.has(failure as object);
}
