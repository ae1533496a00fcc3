import { QuestionType } from '../quizzes.enums';

/** Whether people choose from a question's options. What they write or draw instead is marked by hand. */
export function isChoice(kind: QuestionType) {
  return kind !== QuestionType.Text && kind !== QuestionType.Drawn;
}
