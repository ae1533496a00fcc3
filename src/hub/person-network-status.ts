export enum PersonNetworkStatus {
  Unknown = 0,
  Online = 1,
  Offline = 2,
}
