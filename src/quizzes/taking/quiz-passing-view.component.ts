import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import type { FormArray } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { EMPTY, type Observable, defer, finalize, switchMap, tap } from 'rxjs';
import { QuizPassingQuestionsComponent } from './quiz-passing-questions.component';
import type { Drawing } from '../answers/drawing/drawn-lines';
import { UnsavedDrawings } from '../answers/drawing/unsaved-drawings';
import { BaseQuizPage } from '../data/base-quiz-page';
import type { PersonAnswer } from '../data/person-answer';
import { QuizAnswerApiService } from '../data/quiz-answer-api.service';
import { QuizApiService } from '../data/quiz-api.service';
import { GetQuizPersonAnswers } from '../data/quiz-details.actions';
import { QuizDetailsState } from '../data/quiz-details.state';
import { QuizFormService } from '../data/quiz-form.service';
import type { PersonAnswerGroup, QuestionGroup } from '../data/quiz-forms';
import { CloseQuiz, ViewQuiz } from '../data/quiz-layout.actions';
import { followParts, whenLoaded } from '../data/quiz-part';
import { QuizPersonAnswersState } from '../data/quiz-person-answers.state';
import { QuizPersonAnswers } from '../data/quiz-person-answers';
import { GetQuestionsList } from '../data/quiz-questions.actions';
import { QuizQuestionsState } from '../data/quiz-questions.state';
import { QuizHelper } from '../data/quiz.helper';
import { QuestionStatus } from '../data/quizzes.enums';
import { QUIZ_PERSON_ANSWERS_STATE, QUIZ_QUESTIONS_STATE } from '../data/quizzes.token';
import { Failures } from '~/core/api/failures';
import { oneAtATime } from '~/core/helpers/one-at-a-time';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { injectSuccessToast } from '~/core/toasts/success-toast';
import { keepPageWork } from '~/shared/page-bases/keep-page-work';
import { LoadFailureComponent } from '~/shared/load-failure/load-failure.component';
import { LoadingRowsComponent } from '~/shared/load-failure/loading-rows.component';
import { ToolbarEditComponent } from '~/shared/toolbars/toolbar-edit.component';

/** An attempt as it was when its page went without a question. */
interface AttemptWork {
  /** Attempts used when it began: it fits no other one. */
  attempts: number;
  answers: PersonAnswer[];
  drawings: Readonly<Record<number, Drawing>>;
}

/** Where somebody answers a quiz. The forms are made once, when all that belongs to this quiz has come. */
@Component({
  selector: 'quiz-passing-view',
  imports: [
    LoadFailureComponent,
    LoadingRowsComponent,
    MatButton,
    MatIcon,
    QuizPassingQuestionsComponent,
    ToolbarEditComponent,
    TranslatePipe,
  ],
  templateUrl: './quiz-passing-view.component.html',
  styleUrl: './quiz-passing-view.component.scss',
  providers: [UnsavedDrawings],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuizPassingViewComponent extends BaseQuizPage {
  private readonly api = inject(QuizAnswerApiService);
  private readonly quizApi = inject(QuizApiService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly failures = inject(Failures);
  private readonly forms = inject(QuizFormService);
  private readonly drawings = inject(UnsavedDrawings);
  private readonly successToast = injectSuccessToast();
  private readonly translate = inject(TranslateService);

  protected readonly quiz = this.store.selectSnapshot(QuizDetailsState.quizDetails)!;
  private readonly quizId = this.quiz.id;
  private readonly isQuiz = QuizHelper.isQuiz(this.quiz.quizType);
  private readonly isSurvey = QuizHelper.isSurvey(this.quiz.quizType);
  /** A submission has failed, and may have arrived all the same. */
  private isInDoubt = false;

  protected readonly loadStatus = followParts(this.quizId, QUIZ_QUESTIONS_STATE, QUIZ_PERSON_ANSWERS_STATE);

  protected readonly questionsFormArray = signal<FormArray<QuestionGroup> | null>(null);
  protected readonly personAnswersFormArray = signal<FormArray<PersonAnswerGroup>>(
    this.forms.createPersonAnswersFormArray(),
  );

  /** Nothing may be changed or sent beside what is under way. */
  protected readonly isSending = signal(false);

  protected readonly onSave = oneAtATime(() =>
    this.alone(this.drawings.store()).pipe(
      switchMap(() => this.confirmSaveAnswers()),
      switchMap(() => this.alone(this.unlessSubmitted(() => this.api.save(this.getPersonAnswers())))),
      this.failures.say('QUIZ.ANSWERS_NOT_SAVED'),
      tap(() => {
        this.markAsPristine();
        if (!this.destroyRef.destroyed) this.store.dispatch(new CloseQuiz());
      }),
    ),
  );

  protected readonly onSubmit = oneAtATime(() =>
    this.alone(this.drawings.store()).pipe(
      switchMap(() => this.confirmSubmitAnswers()),
      switchMap(() => this.alone(this.unlessSubmitted(() => this.submit()))),
      this.failures.say('QUIZ.ANSWERS_NOT_SUBMITTED'),
    ),
  );

  constructor() {
    super();
    const takeWork = keepPageWork(this, `quizzes/${this.quizId}/attempt`, () => this.readWork());
    whenLoaded(this.loadStatus, () => this.show(takeWork()));
  }

  override haveChanges() {
    return this.personAnswersFormArray().dirty || this.drawings.areThere();
  }

  protected load() {
    this.store.dispatch([new GetQuestionsList(this.quizId), new GetQuizPersonAnswers(this.quizId)]);
  }

  protected override onBack() {
    this.store.dispatch(new CloseQuiz());
  }

  private show(work: AttemptWork | null) {
    const quizQuestions = this.store.selectSnapshot(QuizQuestionsState.quizQuestions);
    const isSameAttempt = work?.attempts === this.quiz.attempts;
    const saved = this.store.selectSnapshot(QuizPersonAnswersState.quizPersonAnswers)?.answers;
    const answers = this.forms.createPersonAnswersFormArray(isSameAttempt ? work.answers : saved);
    const questions = this.forms.createQuestionsFormArray(quizQuestions);
    const answered = new Set(answers.getRawValue().map(({ quizQuestionId }) => quizQuestionId));
    for (const { controls } of questions.controls) {
      if (answered.has(controls.id.value)) controls.status.setValue(QuestionStatus.Answered);
    }
    if (isSameAttempt) {
      answers.markAsDirty();
      this.drawings.drawings.set(work.drawings);
    }
    this.personAnswersFormArray.set(answers);
    this.questionsFormArray.set(questions);
  }

  private readWork(): AttemptWork {
    const answers = this.personAnswersFormArray().getRawValue() as PersonAnswer[];
    return { attempts: this.quiz.attempts, answers, drawings: this.drawings.drawings() };
  }

  private getPersonAnswers() {
    const answers = this.personAnswersFormArray().getRawValue() as PersonAnswer[];
    return new QuizPersonAnswers({ answers, quizId: this.quizId });
  }

  private hasUnansweredQuestions() {
    const questions = this.questionsFormArray()?.controls ?? [];
    return questions.some(({ controls }) => controls.status.value !== QuestionStatus.Answered);
  }

  private isExpired() {
    const details = this.store.selectSnapshot(QuizDetailsState.quizDetails);
    return details?.id === this.quizId && !!details.isExpired;
  }

  private confirmSaveAnswers() {
    return this.confirm({
      title: 'QUIZ.ACTIONS.SAVE_AND_CLOSE',
      message: this.isSurvey ? 'QUIZ.NOTICE.SAVE_AND_CLOSE_SURVEY' : 'QUIZ.NOTICE.SAVE_AND_CLOSE_QUIZ',
      confirmLabel: 'QUIZ.ACTIONS.SAVE_AND_CLOSE',
    });
  }

  private confirmSubmitAnswers() {
    return this.confirm({ ...this.submitQuestion(), confirmLabel: 'QUIZ.BUTTON.SUBMIT' });
  }

  private submitQuestion() {
    if (this.hasUnansweredQuestions()) {
      return { title: 'QUIZ.ACTIONS.UNANSWERED_QUESTION', message: 'QUIZ.NOTICE.UNANSWERED_QUESTION' };
    }
    return this.isSurvey
      ? { title: 'QUIZ.ACTIONS.SUBMIT_SURVEY', message: 'QUIZ.NOTICE.SUBMIT_SURVEY' }
      : { title: 'QUIZ.ACTIONS.SUBMIT_QUIZ', message: 'QUIZ.NOTICE.SUBMIT_QUIZ' };
  }

  /** The server would count what is sent after a submission towards the next attempt. */
  private unlessSubmitted(send: () => Observable<unknown>) {
    if (!this.isInDoubt) return send();
    return this.quizApi
      .getDetails(this.quizId)
      .pipe(switchMap(({ attempts }) => (attempts > this.quiz.attempts ? this.tellSubmitted() : send())));
  }

  private submit() {
    if (this.isExpired()) return this.tellExpired();
    return this.api.submit(this.getPersonAnswers()).pipe(
      tap({ error: () => (this.isInDoubt = true) }),
      switchMap(() => this.tellSubmitted()),
    );
  }

  private tellSubmitted() {
    const key = this.isQuiz ? 'TOASTR_NOTIFICATION.QUIZ_SUBMITTED' : 'TOASTR_NOTIFICATION.SURVEY_SUBMITTED';
    return this.showResults(this.successToast(key));
  }

  private tellExpired() {
    const key = this.isQuiz ? 'TOASTR_NOTIFICATION.QUIZ_EXPIRED' : 'TOASTR_NOTIFICATION.SURVEY_EXPIRED';
    return this.showResults(new ShowErrorToastr(this.translate.instant(key)));
  }

  private showResults(toast: object) {
    this.markAsPristine();
    this.store.dispatch(this.destroyRef.destroyed ? toast : [toast, new ViewQuiz(this.quizId)]);
    return EMPTY;
  }

  private alone<Value>(work: Observable<Value>) {
    return defer(() => {
      this.isSending.set(true);
      return work.pipe(finalize(() => this.isSending.set(false)));
    });
  }

  private markAsPristine() {
    this.personAnswersFormArray().markAsPristine();
    this.drawings.drawings.set({});
  }
}
