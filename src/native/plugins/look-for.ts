const attempts = 12;

/** Waits for something that the shell may bring late. After the twelfth look it gives up with the failure. */
export async function lookFor<Thing>(find: () => Thing | false | undefined, delay: number, failure: unknown) {
  for (let attempt = 1; ; attempt++) {
    const thing = find();
    if (thing) return thing;
    if (attempt === attempts) throw failure;
    await new Promise(resolve => setTimeout(resolve, delay));
  }
}
