export class GetQuestionsList {
  static readonly type = '[QuizQuestions] Get questions list';
  constructor(
    /** The quiz. */
    readonly id: number,
  ) {}
}

export class ClearQuestionsList {
  static readonly type = '[QuizQuestions] Clear questions list';
  constructor(
    /** Only those of this quiz: a page that closes leaves alone what the next one has loaded. */
    readonly id?: number,
  ) {}
}

/** So that its errors show. */
export class MarkSelectedQuestionFormAsTouched {
  static readonly type = '[QuizQuestions] Mark selected question form as touched';
}
