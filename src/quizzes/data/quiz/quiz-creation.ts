import { Injectable, inject } from '@angular/core';
import { concatMap, filter, first, forkJoin, from, map, switchMap } from 'rxjs';
import type { Quiz } from './quiz';
import { QuizApiService } from './quiz-api.service';
import type { QuizSaveRequest } from './quiz-save-request';
import { QuizListApiService } from '../list/quiz-list-api.service';
import type { QuizListItem } from '../list/quiz-list-item';
import type { QuizQuestion } from '../questions/quiz-question';
import { QuizQuestionListApiService } from '../questions/quiz-question-list-api.service';
import { type Creation, SingleCreation } from '~/core/api/single-creation';
import { OpenTeam } from '~/core/session/open-team';

const draft = 'new';

/** Stores a new quiz once, in the team in which it was written. */
@Injectable({ providedIn: 'root' })
export class QuizCreation {
  private readonly api = inject(QuizApiService);
  private readonly listApi = inject(QuizListApiService);
  private readonly questionsApi = inject(QuizQuestionListApiService);
  private readonly openTeam = inject(OpenTeam);
  private readonly creation = new SingleCreation<QuizSaveRequest, Quiz>();

  /** Another new quiz is opened. */
  begin() {
    this.creation.forget(draft);
  }

  create(quiz: QuizSaveRequest) {
    const creation: Creation<QuizSaveRequest, Quiz> = {
      create: quiz => this.api.create(quiz),
      find: lost => this.find(lost),
      update: (quiz, stored) => this.api.update(asStored(quiz, stored)),
    };
    return this.creation.store(draft, quiz, creation, this.openTeam);
  }

  /** The lost one is for nobody yet: an older one that reads the same has had its people. */
  private find(lost: QuizSaveRequest) {
    return this.listApi.getAll({ query: '' }).pipe(
      switchMap(quizzes => from(quizzes ?? [])),
      filter(quiz => hasSettingsOf(lost, quiz)),
      concatMap(({ id }) => forkJoin([this.api.get(id), this.questionsApi.get(id)])),
      first(([quiz, questions]) => !quiz.assignedUsers && hasQuestionsOf(lost, questions ?? []), null),
      map(found => found?.[0]),
    );
  }
}

function hasSettingsOf(lost: QuizSaveRequest, { name, quizType, startDate, endDate }: QuizListItem) {
  const settings = [name, quizType, startDate, endDate];
  return settings.join() === [lost.name.trim(), lost.quizType, lost.startDate, lost.endDate].join();
}

function hasQuestionsOf({ questions }: QuizSaveRequest, others: readonly QuizQuestion[]) {
  return questions.length === others.length && questions.every(({ title }, index) => title === others[index].name);
}

function asStored(quiz: QuizSaveRequest, { id, ownerId }: Quiz): QuizSaveRequest {
  const ofQuiz = <Part>(part: Part) => ({ ...part, quizId: id });
  const questions = quiz.questions.map(question => ({ ...ofQuiz(question), answers: question.answers.map(ofQuiz) }));
  return { ...quiz, id, ownerId, questions };
}
