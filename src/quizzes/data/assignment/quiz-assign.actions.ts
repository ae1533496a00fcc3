import type { Assign } from '~/core/models/assign';

export class GetQuizAssign {
  static readonly type = '[GetQuizAssign] Get quiz assign';
  constructor(
    /** The quiz. */
    readonly id: number,
  ) {}
}

export class UpdateQuizAssign {
  static readonly type = '[UpdateQuizAssign] Update quiz assign';
  constructor(
    readonly groupIds: number[],
    readonly personIds: number[],
  ) {}
}

export class UpdateQuizAssignAfterNewQuizCreated {
  static readonly type = '[UpdateQuizAssign] Update quiz assign after new quiz created';
  constructor(
    /** The new quiz. */
    readonly payload: number,
    readonly quizAssign: Partial<Assign> | null,
  ) {}
}

/** Of a quiz that is not stored yet. */
export class SetQuizAssign {
  static readonly type = '[SetQuizAssign] Set quiz assign';
  constructor(
    readonly groupIds: number[],
    readonly personIds: number[],
  ) {}
}

export class EraseQuizAssign {
  static readonly type = '[EraseQuizAssign] Erase quiz assign';
  constructor(
    /** Only that of this quiz. */
    readonly id?: number,
  ) {}
}
