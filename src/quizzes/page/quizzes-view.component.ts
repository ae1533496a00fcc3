import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { Navigate } from '@ngxs/router-plugin';
import { Actions, type ActionDef, Store, ofActionDispatched } from '@ngxs/store';
import { EMPTY, Subject, catchError, filter, from, switchMap, takeUntil } from 'rxjs';
import { UpdateQuizAssign } from '../data/assignment/quiz-assign.actions';
import * as QuizLayoutActions from '../data/navigation/quiz-layout.actions';
import { QuizRoutes } from '../data/navigation/quiz-routes';
import type { QuizBasicSettingsSheetData } from '../data/quiz/quiz-basic-settings-sheet-data';
import { Failures } from '~/core/api/failures';
import { SortOption } from '~/core/layout/layout.actions';
import type { Assign } from '~/core/models/assign';
import { AssignBottomSheetComponent } from '~/shared/assign/assign-bottom-sheet.component';
import type { AssignPopupData } from '~/shared/assign/assign-popup-data';
import { PageOutletComponent } from '~/shared/page-bases/page-outlet.component';
import { GenerateOperationsInfoModule } from '~/shared/toolbars/generate-operations-info.module';

/** Around all pages of the quizzes: it goes where their actions lead, and opens the sheets that they ask for. */
@Component({
  selector: 'quizzes-view',
  imports: [GenerateOperationsInfoModule, PageOutletComponent],
  template: `
    <zel-page-outlet (deactivate)="leavePage()" />
    <zel-generate-operations-info />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
    }

    zel-page-outlet {
      flex: 1;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuizzesViewComponent {
  private readonly store = inject(Store);
  private readonly sheets = inject(MatBottomSheet);
  private readonly actions = inject(Actions);
  private readonly failures = inject(Failures);
  /** The sheet whose code is on its way is no longer wanted: its page has gone, or another one was asked for. */
  private readonly givenUp = new Subject<void>();

  constructor() {
    this.on(QuizLayoutActions.CloseQuiz, () => this.store.dispatch(new Navigate(QuizRoutes.board())));
    this.on(QuizLayoutActions.ViewQuiz, ({ payload }) => this.goOn(QuizRoutes.viewPersonalQuiz(payload)));
    this.on(QuizLayoutActions.RetakeQuiz, ({ payload }) => this.goOn(QuizRoutes.passQuiz(payload)));
    this.on(QuizLayoutActions.OpenQuizBasicSettingsBottomSheet, ({ payload }) => this.openSettings(payload));
    this.on(QuizLayoutActions.OpenQuizAssignBottomSheet, ({ payload }) => this.openAssignment(payload));
    this.on(QuizLayoutActions.OpenQuizResultsAdminBottomSheet, ({ payload }) => this.openResults(payload));
    inject(DestroyRef).onDestroy(() => this.store.dispatch(new SortOption(['isFolder', 'name'])));
  }

  /** Its sheets go with it. */
  protected leavePage() {
    this.givenUp.next();
    this.sheets.dismiss();
  }

  private openSettings(data: QuizBasicSettingsSheetData) {
    this.fetch(import('../authoring/settings/quiz-basic-settings-bottom-sheet.component'))
      .pipe(
        switchMap(({ QuizBasicSettingsBottomSheetComponent: sheet }) => sheet.open(this.sheets, data).afterDismissed()),
        filter(form => !!form),
      )
      .subscribe(form => this.store.dispatch(new QuizLayoutActions.CloseQuizBasicSettingsBottomSheet(form)));
  }

  private openResults(data: QuizLayoutActions.QuizResultsAdminSheetData) {
    this.fetch(import('../results/quiz-results-admin-bottomsheet.component')).subscribe(
      ({ QuizResultsAdminBottomsheetComponent: sheet }) => sheet.open(this.sheets, data),
    );
  }

  private openAssignment(data: AssignPopupData) {
    this.givenUp.next();
    AssignBottomSheetComponent.open(this.sheets, data)
      .pipe(filter(choice => !!choice))
      .subscribe(choice => {
        const { groupIds, personIds } = choice as Assign;
        this.store.dispatch(new UpdateQuizAssign(groupIds, personIds));
      });
  }

  private fetch<Code>(code: Promise<Code>) {
    this.givenUp.next();
    return from(code).pipe(
      this.failures.say(),
      catchError(() => EMPTY),
      takeUntil(this.givenUp),
    );
  }

  private on<Signal>(signal: ActionDef<any[], Signal>, act: (action: Signal) => unknown) {
    this.actions.pipe(ofActionDispatched(signal), takeUntilDestroyed()).subscribe(action => act(action as Signal));
  }

  /** An attempt and its results take each other's place: Back leads to neither again. */
  private goOn(path: string[]) {
    this.store.dispatch(new Navigate(path, undefined, { replaceUrl: true }));
  }
}
