/** Names of the messages that this page and the desktop app send to each other. */
export const IpcCommands = {
  ready: 'Ready',
  updateStatus: 'UpdateStatus',
  setBadge: 'SetBadge',
  autoUpdateError: 'AutoUpdateError',
  reloadPage: 'ReloadPage',
  showAndFocus: 'ShowAndFocus',
} as const;
