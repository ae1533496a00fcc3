// The numbers are those of the server.

export enum QuizType {
  Quiz = 1,
  Survey = 2,
  /** Made elsewhere: its questions can't be changed here. */
  InsertedQuiz = 3,
  InsertedSurvey = 4,
}

/** Of the quiz itself, the same for everybody. */
export enum QuizStatus {
  Scheduled = 0,
  Active = 1,
  Completed = 2,
  Draft = 3,
}

/** How far the signed-in person is with it. */
export enum PersonQuizStatus {
  NotStarted = 0,
  /** Answers are saved, but not submitted. */
  InProgress = 1,
  Completed = 2,
}

export enum QuestionType {
  List = 0,
  Photo = 1,
  Video = 2,
  /** People draw on a picture. */
  Drawn = 3,
  Text = 4,
}

export enum QuizResponseType {
  One = 0,
  Multiple = 1,
  /** "True" or "False". */
  Bool = 2,
}

export enum AnswerResult {
  NotReviewed = 0,
  Incorrect = 1,
  Correct = 2,
  Unanswered = 3,
}

/** Of a question while it is being answered; it never leaves the client. */
export enum QuestionStatus {
  NotAnswered = 0,
  Answered = 1,
  /** The person went on without an answer. */
  Skipped = 2,
}

export enum QuizDownloadResultsType {
  Csv = 0,
  Pdf = 1,
}

export enum QuizRoute {
  Board = 'board',
  Administrative = 'administrative',
  Complete = 'complete',
  Admin = 'admin',
  Passing = 'passing',
  QuizNew = 'quiz-new',
  QuizAdminResult = 'quiz-results',
  QuizNavigate = 'quiz-navigate',
}

/** The pages that list quizzes. */
export type QuizBoardRoute = QuizRoute.Board | QuizRoute.Administrative | QuizRoute.Complete;
