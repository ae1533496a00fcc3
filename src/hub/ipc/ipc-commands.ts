/** What the client says to the desktop shell. */
export const IpcCommands = {
  ready: 'Ready',
  updateStatus: 'UpdateStatus',
  setBadge: 'SetBadge',
  autoUpdateError: 'AutoUpdateError',
  reloadPage: 'ReloadPage',
  showAndFocus: 'ShowAndFocus',
} as const;
