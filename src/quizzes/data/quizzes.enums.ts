/** Segments of the quizzes' own addresses. */
export enum QuizRoute {
  Board = 'board',
  Administrative = 'administrative',
  Complete = 'complete',
  Admin = 'admin',
  Passing = 'passing',
  QuizNew = 'quiz-new',
  QuizAdminResult = 'quiz-results',
  /** Leads on to the page that fits the quiz and the person. */
  QuizNavigate = 'quiz-navigate',
}
