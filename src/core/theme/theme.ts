export enum Theme {
  Light = 1,
  Dark = 2,
}
