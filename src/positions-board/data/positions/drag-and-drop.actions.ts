/** Lists are numbered: the team's people are -1, the positions follow from 0. */
export class SetStartPositionOfDrag {
  static readonly type = '[DragAndDrop] Set start position of drag';
  constructor(
    readonly startCardIndex: number,
    /** The person's. */
    readonly itemId: number,
  ) {}
}

export class SetEndPositionOfDrag {
  static readonly type = '[DragAndDrop] Set end position of drag';
  constructor(
    readonly dropCardIndex: number,
    readonly itemId: number,
    readonly previousIndex: number,
    readonly currentIndex: number,
  ) {}
}
