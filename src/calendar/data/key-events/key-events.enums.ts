/** The screen that was last opened; a print looks like it. `KeyEventsViewMode` numbers the same two from 1. */
export enum KeyEventsLastView {
  Board = 0,
  List = 1,
}
