/** The states of the hub library's connection, named here so that nobody loads the library for them. */
export enum HubConnectionStatus {
  Disconnected = 'Disconnected',
  Connecting = 'Connecting',
  Connected = 'Connected',
  Reconnecting = 'Reconnecting',
}
