import { NgModule, type Type } from '@angular/core';
import { type Route, RouterModule, mapToCanActivate, mapToCanDeactivate, mapToResolve } from '@angular/router';
import { provideStates } from '@ngxs/store';
import { needsRight } from './data/guards/quiz-right.guard';
import {
  QuizBoardResolver,
  QuizDetailsResolver,
  QuizLoadResolver,
  QuizNavigateResolver,
} from './data/guards/quiz.resolvers';
import { QuizAssignState } from './data/quiz-assign.state';
import { QuizBoardSelectors } from './data/quiz-board.selectors';
import { QuizDetailsState } from './data/quiz-details.state';
import { QuizIndividualResultListState } from './data/quiz-individual-result-list.state';
import { QuizIndividualResultsState } from './data/quiz-individual-results.state';
import { QuizListsModule } from './data/quiz-lists.module';
import { QuizPermissionSelectors } from './data/quiz-permission.selectors';
import { QuizPersonAnswersState } from './data/quiz-person-answers.state';
import { QuizQuestionsState } from './data/quiz-questions.state';
import { QuizRoutes } from './data/quiz-routes';
import { QuizState } from './data/quiz.state';
import { QuizRoute } from './data/quizzes.enums';
import { QuizzesViewComponent } from './page/quizzes-view.component';
import { FeatureKind } from '~/core/enums/features';
import { FeatureAccessGuard } from '~/frame/guards/feature-access.guard';
import { DirectoriesFeatureModule } from '~/shared/directories/directories-feature.module';
import { UnsavedChangesGuard } from '~/shared/page-bases/unsaved-changes.guard';

const data = { primaryMenuItem: FeatureKind.Quiz };

const board: Route = {
  data,
  loadComponent: () => import('./board/quiz-board.component').then(m => m.QuizBoardComponent),
  resolve: { quizzes: mapToResolve(QuizBoardResolver) },
  runGuardsAndResolvers: 'always',
};

/** Each quiz has a page of its own, and the one before is asked first. */
function quiz(path: string, resolver: Type<{ resolve: any }>, loadComponent: Route['loadComponent']): Route {
  return {
    path,
    loadComponent,
    data: { ...data, awaited: 'rows', pagePer: 'id' },
    resolve: { quiz: mapToResolve(resolver) },
  };
}

const canDeactivate = mapToCanDeactivate([UnsavedChangesGuard]);

@NgModule({
  imports: [
    DirectoriesFeatureModule,
    QuizListsModule,
    RouterModule.forChild([
      {
        path: '',
        component: QuizzesViewComponent,
        data,
        canActivate: mapToCanActivate([FeatureAccessGuard]),
        children: [
          { path: '', pathMatch: 'full', redirectTo: QuizRoute.Board },
          { ...board, path: QuizRoute.Board },
          {
            ...board,
            path: QuizRoute.Administrative,
            canActivate: [needsRight(QuizPermissionSelectors.canView)],
          },
          { ...board, path: QuizRoute.Complete },
          {
            path: QuizRoute.QuizNew,
            data,
            loadComponent: () => import('./authoring/new/quiz-new.component').then(m => m.QuizNewComponent),
            canActivate: [needsRight(QuizBoardSelectors.canCreate)],
            canDeactivate,
          },
          {
            ...quiz(`${QuizRoute.Admin}/:id`, QuizLoadResolver, () =>
              import('./authoring/editor/quiz-admin-view.component').then(m => m.QuizAdminViewComponent),
            ),
            canActivate: [needsRight(QuizPermissionSelectors.canView, QuizRoutes.openQuiz)],
            canDeactivate,
          },
          {
            ...quiz(`${QuizRoute.QuizAdminResult}/:id`, QuizLoadResolver, () =>
              import('./results/quiz-admin-result.component').then(m => m.QuizAdminResultComponent),
            ),
            canActivate: [needsRight(QuizPermissionSelectors.canViewProgress)],
          },
          {
            ...quiz(`${QuizRoute.Passing}/:id`, QuizDetailsResolver, () =>
              import('./taking/quiz-passing-view.component').then(m => m.QuizPassingViewComponent),
            ),
            canDeactivate,
          },
          quiz(`${QuizRoute.QuizNavigate}/:id`, QuizNavigateResolver, () =>
            import('./page/quiz-navigate.component').then(m => m.QuizNavigateComponent),
          ),
          quiz(':id', QuizDetailsResolver, () =>
            import('./results/quiz-view.component').then(m => m.QuizViewComponent),
          ),
        ],
      },
    ]),
  ],
  providers: [
    QuizBoardResolver,
    QuizDetailsResolver,
    QuizLoadResolver,
    QuizNavigateResolver,
    UnsavedChangesGuard,
    provideStates([
      QuizAssignState,
      QuizDetailsState,
      QuizIndividualResultListState,
      QuizIndividualResultsState,
      QuizPersonAnswersState,
      QuizQuestionsState,
      QuizState,
    ]),
  ],
})
export class QuizzesModule {}
