import type { FormArray, FormControl, FormGroup } from '@angular/forms';
import type { PersonAnswer } from '../attempts/person-answer';
import type { QuizAnswer } from '../questions/quiz-answer';
import type { QuizQuestion } from '../questions/quiz-question';
import type { Quiz } from '../quiz/quiz';
import type { Dayjs } from '~/core/helpers/dayjs';

// What the quizzes' pages and widgets hand to each other. `QuizFormService` makes them.

export type Controls<Fields> = { [Field in keyof Required<Fields>]: FormControl<Fields[Field]> };

interface QuizMoments {
  startDate: Dayjs;
  /** Its hour and minute count. */
  startTime: Dayjs;
  endDate: Dayjs;
  endTime: Dayjs;
}

type Filled = Omit<Quiz, 'startDate' | 'endDate' | 'ownerId' | 'isExpired'> & QuizMoments;
/** Without a quiz all are null. */
export type QuizFields = { [Field in keyof Filled]: Filled[Field] | null };

export type QuizGroup = FormGroup<Controls<QuizFields>>;
export type AnswerGroup = FormGroup<Controls<QuizAnswer>>;
export type PersonAnswerFields = Omit<PersonAnswer, 'id' | 'result'>;
export type QuestionFields = Omit<QuizQuestion, 'answers' | 'descr'>;

export type PersonAnswerGroup = FormGroup<Controls<PersonAnswerFields>>;
export type QuestionGroup = FormGroup<Controls<QuestionFields> & { answers: FormArray<AnswerGroup> }>;
