export enum WrapMode {
  WrapText = 1,
  BreakText = 2,
}
