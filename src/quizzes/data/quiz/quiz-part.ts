import { type Signal, computed, effect, inject, untracked } from '@angular/core';
import { type StateContext, type StateToken, Store, select } from '@ngxs/store';
import { tap } from 'rxjs';
import { GetQuestionsList } from '../questions/quiz-questions.actions';
import { QUIZ_QUESTIONS_STATE } from '../quizzes.token';
import { watchDeparture } from '~/core/navigation/watch-departure';
import { type LoadStatus, joinStatuses } from '~/core/store/load-status';

/** What belongs to one quiz and comes by itself: a page shows it when it is loaded, and its own quiz's. */
export interface QuizPart {
  quizId: number | null;
  status: LoadStatus;
}

/** Takes a part into its slice, or notes that it didn't come, unless another quiz is open by then. */
export function storePart<Part extends QuizPart, Reply>(
  { getState, patchState }: StateContext<Part>,
  quizId: number,
  read: (reply: Reply) => Partial<Part>,
) {
  const patch = (part: Partial<Part>) => {
    if (getState().quizId === quizId) patchState(part);
  };
  return tap<Reply>({
    next: reply => patch({ ...read(reply), status: 'loaded' }),
    error: () => patch({ status: 'failed' } as Partial<Part>),
  });
}

/** How far all the parts are that a quiz's page needs. To be called when the page is constructed. */
export function followParts(quizId: number, ...tokens: StateToken<QuizPart>[]) {
  const store = inject(Store);
  const parts = tokens.map(token => select(token));
  // Questions are asked for on the way to a quiz, which may have been given up.
  const areQuestionsOwn = () => store.selectSnapshot(QUIZ_QUESTIONS_STATE).quizId === quizId;
  watchDeparture(() => areQuestionsOwn() || store.dispatch(new GetQuestionsList(quizId)));
  return computed(() => {
    const areOwn = parts.every(part => part().quizId === quizId);
    return areOwn ? joinStatuses(...parts.map(part => part().status)) : 'loading';
  });
}

/** Does something once, as soon as they are all there. To be called when the page is constructed. */
export function whenLoaded(status: Signal<LoadStatus>, act: () => void) {
  const waiting = effect(() => {
    if (status() !== 'loaded') return;
    untracked(act);
    waiting.destroy();
  });
}
