/** Waits for the reply of a plug-in. Resolves to the reply's `value`, or rejects with the message of the error. */
export async function unwrapPluginReply(reply: Promise<{ value: string }>) {
  try {
    return (await reply).value;
  } catch (failure) {
    throw (failure as Error).message;
  }
}
