type ModuleLoader = (name: string) => any;

/** The desktop shell gives its page a loader for its modules; a browser has none. */
function shellModule(name: string) {
  const load = (window as { require?: ModuleLoader }).require;
  if (typeof load !== 'function') return null;
  try {
    return load(name) ?? null;
  } catch {
    return null;
  }
}

/** The module that holds the page's channel to the shell. */
export function desktopShellModule() {
  return shellModule('electron');
}

export function isDesktopShell() {
  return desktopShellModule() !== null;
}

export function isDarwinShell() {
  return isDesktopShell() && shellModule('process')?.platform === 'darwin';
}
