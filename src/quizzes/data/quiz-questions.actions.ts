export class GetQuestionsList {
  static readonly type = '[QuizQuestions] Get questions list';
  constructor(
    /** The quiz. */
    readonly id: number,
  ) {}
}

export class ClearQuestionsList {
  static readonly type = '[QuizQuestions] Clear questions list';
}

/** So that its errors show. */
export class MarkSelectedQuestionFormAsTouched {
  static readonly type = '[QuizQuestions] Mark selected question form as touched';
}
