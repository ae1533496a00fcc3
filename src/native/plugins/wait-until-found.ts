const attempts = 12;

/** Calls `find` until it returns something, and resolves to this. Rejects with `failure` after twelve attempts. */
export async function waitUntilFound<Thing>(find: () => Thing | false | undefined, delay: number, failure: unknown) {
  for (let attempt = 1; ; attempt++) {
    const thing = find();
    if (thing) return thing;
    if (attempt === attempts) throw failure;
    await new Promise(resolve => setTimeout(resolve, delay));
  }
}
