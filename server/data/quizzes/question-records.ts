import type { QuizAnswer } from '../../../src/quizzes/data/questions/quiz-answer';
import type { QuizQuestion } from '../../../src/quizzes/data/questions/quiz-question';
import type { Wire } from '../../wire';
import type { Person } from '../people';
import type { World } from '../world';
import { isStaff } from './access';
import { attemptsOf } from './attempts';
import { shuffled } from './chance';
import { canShowResponses } from './quiz-records';
import type { Quiz } from './quizzes';
import { sharesOf } from './shares';

/** Staff get the questions as they were written, with everybody's choices; others what they may know by now. */
export function toQuestions(world: World, quiz: Quiz, person: Person): Wire<QuizQuestion>[] {
  const questions = allQuestions(quiz);
  if (isStaff(world, person, quiz)) return withShares(quiz, questions);
  const known = canShowResponses(quiz, person.id) ? questions : questions.map(withoutSolution);
  return inRandomOrder(quiz, known, person.id);
}

const allQuestions = ({ id: quizId, questions }: Quiz) =>
  questions.map(({ answers, ...question }, place) => ({
    ...question,
    descr: null,
    orderIndex: place + 1,
    answers: answers.map((option, place) => ({
      ...option,
      quizId,
      quizQuestionId: question.id,
      orderIndex: place + 1,
    })),
  }));

type WrittenQuestion = ReturnType<typeof allQuestions>[number];

const withoutSolution = (question: WrittenQuestion) => ({
  ...question,
  answers: question.answers.map(({ isTrue, ...option }) => option),
});

/** Another one in each attempt. */
function inRandomOrder<T extends { id: number; answers: { id: number }[] }>(
  quiz: Quiz,
  questions: T[],
  personId: number,
) {
  const seed = [personId, attemptsOf(quiz, personId).length];
  const mixed = quiz.isRandQuestions ? shuffled(questions, ...seed) : questions;
  return quiz.isRandAnswers ? mixed.map(each => ({ ...each, answers: shuffled(each.answers, ...seed) })) : mixed;
}

function withShares(quiz: Quiz, questions: WrittenQuestion[]): Wire<QuizQuestion>[] {
  const { shareOf, unanswered } = sharesOf(quiz);
  return questions.map(question => {
    const highest = Math.max(...question.answers.map(shareOf));
    const answers = question.answers.map((option): Wire<QuizAnswer> => {
      const popularity = shareOf(option);
      return { ...option, popularity, isMostPopular: popularity > 0 && popularity === highest };
    });
    return { ...question, answers, unanswered: unanswered(question) };
  });
}
