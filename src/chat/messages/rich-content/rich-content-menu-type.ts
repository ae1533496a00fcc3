export enum RichContentMenuType {
  Callout = 0,
  Command = 1,
}
