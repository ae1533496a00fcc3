/** The view of the key events that was opened last. `KeyEventsViewMode` has the same views, but numbered from 1. */
export enum KeyEventsLastView {
  Board = 0,
  List = 1,
}
