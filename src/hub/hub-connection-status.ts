/**
 * Copy of `HubConnectionState` in @microsoft/signalr, without the value `Disconnecting`. Importing `HubConnectionState`
 * itself would load the whole library.
 */
export enum HubConnectionStatus {
  Disconnected = 'Disconnected',
  Connecting = 'Connecting',
  Connected = 'Connected',
  Reconnecting = 'Reconnecting',
}
