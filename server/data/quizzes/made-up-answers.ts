import { AnswerResult, QuestionType, QuizResponseType } from '../../../src/quizzes/data/quizzes.enums';
import { sourceOf } from '../files';
import { samples } from '../sample-files';
import { isFree, waitingIn, type Answer } from './attempts';
import { chance } from './chance';
import type { Question } from './questions';
import { isGraded, type Quiz } from './quizzes';

/** What people write, by the question. */
const said: Record<string, string[]> = {
  'A defender stops a sure goal by hand. What does the referee do?': [
    'Penalty and a red card.',
    'Penalty, and he shows yellow.',
    'Whistles. It depends on where it was.',
  ],
  'When is a player who stands offside not punished?': [
    'When he does not touch the ball and is in nobody’s way.',
    'After a throw-in.',
    'When the defender passes the ball to him.',
  ],
  'What is missing?': ['More games with two goals.', 'A ball for everybody.', 'Nothing, it is fine as it is.'],
  'What should we do more of in training?': ['Shots on goal.', 'Games against the U19.', 'Free kicks!'],
  'What would you do differently?': ['Press earlier.', 'Play wider in the first half.', 'Stay calm after their goal.'],
};

/** With the skill 1 every choice is right, with 0 none. In a survey some questions are passed over. */
export const makeUpAnswers = (quiz: Quiz, personId: number, skill: number): Answer[] =>
  quiz.questions
    .filter(({ id }) => isGraded(quiz) || chance(id, personId) > 0.15)
    .flatMap(question => {
      const luck = chance(personId, question.id);
      return choose(question, luck, skill).map(({ id }) => ({
        quizQuestionId: question.id,
        quizAnswerId: id,
        content: contentFor(question, luck),
      }));
    });

function choose(question: Question, luck: number, skill: number) {
  const { answers, responseType } = question;
  const right = answers.filter(({ isTrue }) => isTrue);
  if (isFree(question) || (right.length && luck < skill)) return right;
  const wrong = answers.filter(({ isTrue }) => !isTrue);
  const first = Math.floor(luck * wrong.length);
  return wrong.slice(first, responseType === QuizResponseType.Multiple ? first + 2 : first + 1);
}

function contentFor({ name, questionType }: Question, luck: number) {
  const texts = said[name] ?? ['I would ask the captain.'];
  if (questionType === QuestionType.Text) return texts[Math.floor(luck * texts.length)];
  return questionType === QuestionType.Drawn ? sourceOf(samples.drawnAnswer) : null;
}

/** As a coach has, but for those who still wait. */
export function markAnswers(quiz: Quiz, waitingIds: number[] = []) {
  const attempts = quiz.attempts.filter(({ personId }) => !waitingIds.includes(personId));
  for (const answer of waitingIn(quiz, attempts)) {
    answer.result = chance(answer.id) < 0.7 ? AnswerResult.Correct : AnswerResult.Incorrect;
  }
}
