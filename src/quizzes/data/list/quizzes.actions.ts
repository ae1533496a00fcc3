/** The person's own board. */
export class GetTopicalQuizList {
  static readonly type = '[Quizzes] Get topical quiz list';
}

/** The administrative board. */
export class GetAllQuizList {
  static readonly type = '[Quizzes] Get all quiz list';
}

export class GetCompleteQuizList {
  static readonly type = '[Quizzes] Get complete quiz list';
}

export class GetAllQuizzesCount {
  static readonly type = '[Quizzes] Get all quizzes count';
}

export class GetCompleteQuizzesCount {
  static readonly type = '[Quizzes] Get complete quizzes count';
}

/** Keeps the text; `ReloadQuizzes` asks for what it finds. */
export class SearchQuizzes {
  static readonly type = '[Quizzes] Search quizzes';
  constructor(readonly payload?: string) {}
}

/** With it goes what it has found. */
export class EndQuizSearch {
  static readonly type = '[Quizzes] End search';
}

/** Of the board that is open. */
export class ReloadQuizzes {
  static readonly type = '[Quizzes] Reload quizzes';
}
