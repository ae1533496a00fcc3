type GlobalPlugin<Answer> = Record<string, (...args: unknown[]) => Answer>;

/** Calls a function of an older plug-in. The native side provides such plug-ins as properties of `window`. */
export async function callGlobalPlugin<Answer>(
  pluginName: string,
  operation: string,
  ...args: unknown[]
): Promise<Answer> {
  const plugins = window as unknown as Record<string, GlobalPlugin<Answer>>;
  return plugins[pluginName][operation](...args);
}
