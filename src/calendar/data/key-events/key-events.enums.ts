/** The two views of the page "Key events". `KeyEventsViewMode` has the same views, but its numbers start at 1. */
export enum KeyEventsLastView {
  Board = 0,
  List = 1,
}
