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

/** Without this a meeting can't share the screen inside the shell. Does nothing in a browser. */
export function shareScreensInShell(meeting: object) {
  const { meetingUtils } = window as { meetingUtils?: { setupScreenSharingRender(meeting: object): void } };
  if (isDesktopShell()) meetingUtils?.setupScreenSharingRender(meeting);
}
