import { ScrollingModule } from '@angular/cdk/scrolling';
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatMenuItem } from '@angular/material/menu';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { select } from '@ngxs/store';
import { QuizBoardSelectors } from '../data/quiz-board.selectors';
import { QuizListSelectors } from '../data/quiz-list.selectors';
import { QuizPermissionSelectors } from '../data/quiz-permission.selectors';
import { QuizHelper } from '../data/quiz.helper';
import { type QuizBoardRoute, QuizRoute } from '../data/quizzes.enums';
import { DateFormatPipe } from '~/core/pipes/date-format.pipe';
import { OrderByPipe } from '~/core/pipes/order-by.pipe';
import { NotificationsByFeatureSelectors } from '~/notifications/notifications-by-feature.selectors';
import { BaseDirectoryList } from '~/shared/directories/base-directory-list';
import type { TableRow } from '~/shared/directories/table-list.component';
import { TableModule } from '~/shared/directories/table.module';
import { TileMenuComponent } from '~/shared/tiles/tile-menu.component';

/** The quizzes as a table. */
@Component({
  selector: 'quiz-list',
  imports: [
    DateFormatPipe,
    MatIcon,
    MatMenuItem,
    OrderByPipe,
    ScrollingModule,
    TableModule,
    TileMenuComponent,
    TranslatePipe,
  ],
  templateUrl: './quiz-list.component.html',
  styles: `
    :host {
      display: flex;
      flex: 1;
      min-height: 0;
    }

    cdk-virtual-scroll-viewport {
      flex: 1;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuizListComponent extends BaseDirectoryList {
  private readonly translate = inject(TranslateService);

  readonly administrativeFolder = input.required<TableRow>();
  readonly completeFolder = input.required<TableRow>();

  readonly openFolder = output<QuizBoardRoute>();

  protected readonly QuizRoute = QuizRoute;
  private readonly quizzes = select(QuizListSelectors.all);
  private readonly showReadyToGradeStatus = select(QuizBoardSelectors.showReadyToGradeStatus);
  protected readonly showAdministrativeFolder = select(QuizBoardSelectors.showAdministrativeFolder);
  protected readonly showCompleteFolder = select(QuizBoardSelectors.showCompleteFolder);
  protected readonly showListActions = select(QuizBoardSelectors.showListActions);
  protected readonly canCreate = select(QuizPermissionSelectors.canCreate);
  protected readonly canDelete = select(QuizPermissionSelectors.canDelete);
  protected readonly quizNotifications = select(NotificationsByFeatureSelectors.quizNotifications);
  private readonly columns = select(QuizBoardSelectors.listHeaders);
  protected readonly headers = computed(() => {
    const columns = this.columns().map(({ name, sortQuery }) => ({ name: this.translate.instant(name), sortQuery }));
    return this.isMobile() ? columns.slice(0, 1) : columns;
  });
  protected readonly rows = computed(() =>
    this.quizzes().map(quiz => ({
      ...quiz,
      isFolder: false,
      kind: QuizHelper.isSurvey(quiz.quizType) ? 'QUIZ.TYPE.SURVEY' : 'QUIZ.TYPE.QUIZ',
      state: QuizHelper.getQuizType(quiz),
      isReadyToGrade: this.showReadyToGradeStatus() && quiz.needGrading,
      isInserted: QuizHelper.isInserted(quiz),
    })),
  );

  protected idOf(_: number, { id }: { id: number }) {
    return id;
  }
}
