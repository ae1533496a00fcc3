/** As somebody who answers it sees it. */
export class GetQuizDetails {
  static readonly type = '[GetQuizDetails] Get quiz details';
  constructor(readonly id: number) {}
}

/** What the person has saved and not submitted. */
export class GetQuizPersonAnswers {
  static readonly type = '[GetQuizPersonAnswers] Get quiz person answers';
  constructor(
    /** The quiz. */
    readonly id: number,
  ) {}
}
