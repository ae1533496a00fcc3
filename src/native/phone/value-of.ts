/** The value that an operation of `BridgePlugin` answers with; of a failure, its message. */
export async function valueOf(reply: Promise<{ value: string }>) {
  try {
    return (await reply).value;
  } catch (failure) {
    throw (failure as Error).message;
  }
}
