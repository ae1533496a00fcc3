export enum MenuStatus {
  Closed = 0,
  Open = 1,
  Minimized = 2,
}
