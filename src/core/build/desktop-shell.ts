type ModuleLoader = (name: string) => unknown;

/** The desktop shell gives its page a module loader; a browser has none. */
export function desktopShellModule(): unknown {
  const load = (window as { require?: ModuleLoader }).require;
  if (typeof load !== 'function') return null;
  try {
    return load('electron') ?? null;
  } catch {
    return null;
  }
}

export function isDesktopShell() {
  return desktopShellModule() !== null;
}

export function isDarwinShell() {
  const { process } = window as { process?: { platform?: string } };
  return isDesktopShell() && process?.platform === 'darwin';
}
