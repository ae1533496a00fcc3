import type { PersonAnswer } from '../data/attempts/person-answer';
import { isChoice } from '../data/questions/is-choice';
import type { QuizQuestion } from '../data/questions/quiz-question';
import { AnswerResult, QuestionStatus } from '../data/quizzes.enums';

const marks = [AnswerResult.Correct, AnswerResult.Incorrect];

/** The questions as somebody has answered them in one attempt. */
export function withAnswers(questions: readonly QuizQuestion[], answers: readonly PersonAnswer[]): QuizQuestion[] {
  return questions.map(question => {
    const given = answers.filter(({ quizQuestionId }) => quizQuestionId === question.id);
    if (!given.length) return question;
    const isAnswered = given.some(({ quizAnswerId }) => quizAnswerId !== null && quizAnswerId !== undefined);
    const mark = given.find(({ result }) => marks.includes(result!))?.result;
    return {
      ...question,
      status: isAnswered ? QuestionStatus.Answered : QuestionStatus.Skipped,
      personResult: !isChoice(question.questionType) && mark ? mark : question.personResult,
      answers: question.answers.map(option => {
        const answer = given.find(({ quizAnswerId }) => quizAnswerId === option.id);
        return answer ? { ...option, isSelected: true, content: answer.content || option.content } : option;
      }),
    };
  });
}

/** What a coach has to mark: texts and drawings that somebody has given. */
export function isForReview({ questionType, status }: QuizQuestion) {
  return !isChoice(questionType) && status !== QuestionStatus.Skipped;
}
