import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ofActionDispatched, select } from '@ngxs/store';
import { EMPTY, filter, switchMap, tap } from 'rxjs';
import { BaseQuizEditor } from '../base-quiz-editor';
import { QuizQuestionsComponent } from '../questions/quiz-questions.component';
import { toSaveRequest } from '../quiz-to-save';
import { setSettingsRules } from '../settings/settings-rules';
import { EraseQuizAssign, GetQuizAssign } from '../../data/assignment/quiz-assign.actions';
import { QuizAssignSelectors } from '../../data/assignment/quiz-assign.selectors';
import type { QuizGroup } from '../../data/forms/quiz-forms';
import * as QuizLayoutActions from '../../data/navigation/quiz-layout.actions';
import { withoutGoneIds } from '../../data/questions/gone-ids';
import { ClearQuestionsList, GetQuestionsList } from '../../data/questions/quiz-questions.actions';
import { QuizQuestionsState } from '../../data/questions/quiz-questions.state';
import { followParts, whenLoaded } from '../../data/quiz/quiz-part';
import { QuizPermissionSelectors } from '../../data/quiz/quiz-permission.selectors';
import type { QuizSaveRequest } from '../../data/quiz/quiz-save-request';
import { GetQuizStatus, UpdateQuizModel } from '../../data/quiz/quiz.actions';
import { QuizHelper } from '../../data/quiz/quiz.helper';
import { QuizSelectors } from '../../data/quiz/quiz.selectors';
import { QuizState } from '../../data/quiz/quiz.state';
import { QuizStatus } from '../../data/quizzes.enums';
import { QUIZ_ASSIGN_STATE, QUIZ_QUESTIONS_STATE } from '../../data/quizzes.token';
import {
  GetPersonQuizIndividualResult,
  GetQuizIndividualResultList,
} from '../../data/results/quiz-individual-results.actions';
import { QuizIndividualResultsSelectors } from '../../data/results/quiz-individual-results.selectors';
import { Failures } from '~/core/api/failures';
import { PendingSaves } from '~/core/api/pending-saves';
import { oneAtATime } from '~/core/helpers/one-at-a-time';
import { watchPlace } from '~/core/navigation/watch-place';
import { isRunning } from '~/core/store/is-running';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { AssignedUsersButtonComponent } from '~/shared/assign/assigned-users-button.component';
import { tilesToCome } from '~/shared/assign/assignment-selectors';
import { LoadFailureComponent } from '~/shared/load-failure/load-failure.component';
import { LoadingRowsComponent } from '~/shared/load-failure/loading-rows.component';
import { ToolbarEditComponent } from '~/shared/toolbars/toolbar-edit.component';

const hasBegun = (status: QuizStatus | null) => status === QuizStatus.Active || status === QuizStatus.Completed;
const draft = { startDate: 0, endDate: 0, status: QuizStatus.Draft };

/** Changes a quiz: its questions here, its settings and its people in sheets. */
@Component({
  selector: 'zel-quiz-admin-view',
  imports: [
    AssignedUsersButtonComponent,
    LoadFailureComponent,
    LoadingRowsComponent,
    MatButton,
    MatIcon,
    QuizQuestionsComponent,
    ToolbarEditComponent,
    TranslatePipe,
  ],
  templateUrl: './quiz-admin-view.component.html',
  styleUrl: '../quiz-editor.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuizAdminViewComponent extends BaseQuizEditor {
  private readonly failures = inject(Failures);
  private readonly saves = inject(PendingSaves);
  private readonly translate = inject(TranslateService);

  /** As it was when the page opened. */
  protected readonly quiz = this.store.selectSnapshot(QuizState.quiz)!;
  private readonly id = this.quiz.id;
  private readonly status = QuizHelper.getQuizType(this.quiz)!;
  protected readonly isActiveQuiz = this.quiz.status !== QuizStatus.Scheduled;

  private readonly quizQuestions = select(QuizQuestionsState.quizQuestions);
  protected readonly loadStatus = followParts(this.id, QUIZ_QUESTIONS_STATE);

  protected readonly canEdit = select(QuizSelectors.canEdit(this.quiz));
  private readonly areQuestionsOpen = computed(() => this.canEdit() && this.quiz.status !== QuizStatus.Active);
  private readonly questionEdits = toSignal(
    toObservable(this.questionsFormArray).pipe(switchMap(questions => questions?.valueChanges ?? EMPTY)),
  );
  /** On a tablet that is turned upright, what was begun is still written and saved, also what a sheet brings later. */
  protected readonly isForPhone = computed(() => {
    this.questionEdits();
    return this.isMobile() && !this.haveChanges();
  });
  protected readonly canEditQuestions = computed(() => !this.isForPhone() && this.areQuestionsOpen());
  protected readonly canViewAssign = select(QuizSelectors.canAssign(this.quiz));
  protected readonly canViewProgress = select(QuizPermissionSelectors.canViewProgress);
  protected readonly assignStatus = followParts(this.id, QUIZ_ASSIGN_STATE);

  protected readonly onPreviewSave = oneAtATime(() => {
    if (!this.questionsFormArray()) return;
    if (!this.isComplete()) {
      this.showFault();
      return;
    }
    const isHere = watchPlace(this.router);
    const { length, touched } = this.questionsFormArray()!;
    const saved = length || touched ? this.saveChangedQuestions() : this.saveWithoutQuestions();
    return saved.pipe(
      tap(() => {
        if (isHere()) this.onBack();
      }),
    );
  });
  override readonly isSaving = isRunning(UpdateQuizModel);
  /** Nothing is edited before the questions are there, nor beside a save. */
  protected readonly isLocked = computed(() => !this.questionsFormArray() || this.onPreviewSave.isRunning());

  constructor() {
    super();
    const work = this.takeWork();
    this.showQuiz(work?.quiz ?? this.quiz);
    if (work) {
      this.showQuestions(work.questions, this.areQuestionsOpen());
      this.questionsFormArray()!.markAsTouched();
      this.quizForm().markAsDirty();
    } else whenLoaded(this.loadStatus, () => this.showLoadedQuestions());

    this.loadQuestions();
    this.store.dispatch(new GetQuizAssign(this.id));
    this.loadResults();
    this.actions$
      .pipe(ofActionDispatched(QuizLayoutActions.CloseQuizBasicSettingsBottomSheet), takeUntilDestroyed())
      .subscribe(({ payload }) => this.takeSettings(payload));
    this.destroyRef.onDestroy(() =>
      this.store.dispatch([new EraseQuizAssign(this.id), new ClearQuestionsList(this.id)]),
    );
  }

  protected loadQuestions() {
    this.store.dispatch(new GetQuestionsList(this.id));
  }

  protected onDetails() {
    this.loadResults();
    const hasSubmissions = this.store.selectSnapshot(QuizIndividualResultsSelectors.hasAnyUserSubmitAnswers);
    const isActive = this.quiz.status === QuizStatus.Active;
    this.store.dispatch(
      new QuizLayoutActions.OpenQuizBasicSettingsBottomSheet({
        quizForm: this.quizForm(),
        ownerId: this.quiz.ownerId,
        readonlyMode: !this.canEdit(),
        disableEditMinPassScore: hasSubmissions || isActive,
        disableStartDateTime: isActive,
        showOverallResults: QuizHelper.isQuiz(this.quizType()),
      }),
    );
  }

  protected onAssignMembers() {
    const people = tilesToCome(this.store, QuizAssignSelectors.tiles, new GetQuizAssign(this.id));
    this.store.dispatch(new QuizLayoutActions.OpenQuizAssignBottomSheet(people));
  }

  protected onViewProgress() {
    this.store.dispatch(
      new QuizLayoutActions.OpenQuizResultsAdminBottomSheet({
        quizForm: this.quizForm(),
        isMobile: this.isMobile(),
        quizType: this.quizType(),
      }),
    );
  }

  /** What an accident has left here, unless the quiz has begun since. */
  private takeWork() {
    const work = this.keepWork(`quizzes/${this.id}`)();
    if (!work) return null;
    if (this.canEdit() && hasBegun(QuizHelper.getQuizType(work.quiz)) === hasBegun(this.status)) return work;
    this.tellBegun();
    return null;
  }

  /** The title and the questions show their own. */
  private showFault() {
    const { invalid, controls } = this.quizForm();
    if (invalid && controls.name.valid) this.onDetails();
  }

  private tellBegun() {
    this.store.dispatch(new ShowErrorToastr(this.translate.instant('QUIZ.HAS_BEGUN')));
  }

  private loadResults() {
    if (!this.isActiveQuiz || !this.canViewProgress()) return;
    this.store.dispatch([new GetQuizIndividualResultList(this.id), new GetPersonQuizIndividualResult(this.id)]);
  }

  private showLoadedQuestions() {
    this.showQuestions(this.quizQuestions(), this.areQuestionsOpen());
  }

  private takeSettings(form: QuizGroup) {
    form.enable({ emitEvent: false });
    setSettingsRules(form, this.forms);
    form.markAsDirty();
    this.quizForm.set(form);
  }

  /** The server may have questions that never came here. */
  private saveWithoutQuestions() {
    return this.readStored().pipe(
      switchMap(() => {
        if (this.quizQuestions().length) {
          this.showLoadedQuestions();
          return this.save();
        }
        return this.confirm({
          title: 'DIALOGS.NO_QUESTIONS',
          message: 'DIALOGS.SAVED_WITHOUT_QUESTION',
          confirmLabel: 'DIALOGS.GOTIT',
        }).pipe(switchMap(() => this.save()));
      }),
    );
  }

  /** A quiz that is still to open can only be kept as a draft, and one that has opened meanwhile not at all. */
  private saveChangedQuestions() {
    return this.readStored(new GetQuizStatus(this.id)).pipe(
      switchMap(() => {
        const now = this.store.selectSnapshot(QuizState.quizStatus);
        if (hasBegun(now) && !hasBegun(this.status)) {
          this.tellBegun();
          return EMPTY;
        }
        if (this.quiz.status !== QuizStatus.Scheduled && now !== QuizStatus.Scheduled) return this.save();
        return this.confirm({
          title: 'DIALOGS.SCHEDULING_CONFLICT',
          message: 'DIALOGS.SAVE_SCHEDULED_ITEM',
          confirmLabel: 'DIALOGS.SAVE',
          icon: 'save',
        }).pipe(switchMap(() => this.save(draft)));
      }),
    );
  }

  private readStored(...others: object[]) {
    const reading = this.store.dispatch([new GetQuestionsList(this.id), ...others]);
    return this.saves.count(reading).pipe(
      this.failures.say('QUIZ.SAVE_FAILED'),
      takeUntilDestroyed(this.destroyRef),
      filter(() => this.isInItsTeam()),
    );
  }

  private save(overlay: Partial<QuizSaveRequest> = {}) {
    const request = toSaveRequest(this.quiz, this.quizForm(), this.questionsFormArray()!.controls);
    const questions = withoutGoneIds(request.questions, this.quizQuestions());
    return this.store
      .dispatch(new UpdateQuizModel({ ...request, ...overlay, questions }))
      .pipe(tap(() => this.markAsPristine()));
  }
}
