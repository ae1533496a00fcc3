import { NgModule, type Type } from '@angular/core';
import { type Route, RouterModule, mapToCanActivate, mapToCanDeactivate, mapToResolve } from '@angular/router';
import { provideStates } from '@ngxs/store';
import { QuizAssignState } from './data/assignment/quiz-assign.state';
import { QuizPersonAnswersState } from './data/attempts/quiz-person-answers.state';
import { createPermissionGuard } from './data/guards/create-permission-guard';
import {
  QuizBoardResolver,
  QuizDetailsResolver,
  QuizLoadResolver,
  QuizNavigateResolver,
} from './data/guards/quiz.resolvers';
import { QuizBoardSelectors } from './data/list/quiz-board.selectors';
import { QuizListsModule } from './data/list/quiz-lists.module';
import { QuizRoutes } from './data/navigation/quiz-routes';
import { QuizQuestionsState } from './data/questions/quiz-questions.state';
import { QuizDetailsState } from './data/quiz/quiz-details.state';
import { QuizPermissionSelectors } from './data/quiz/quiz-permission.selectors';
import { QuizState } from './data/quiz/quiz.state';
import { QuizRoute } from './data/quizzes.enums';
import { QuizIndividualResultListState } from './data/results/quiz-individual-result-list.state';
import { QuizIndividualResultsState } from './data/results/quiz-individual-results.state';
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

/**
 * Returns the route of a page about one quiz. `pagePer` creates a new page for each quiz, otherwise edits of one quiz
 * could be saved in the next one.
 */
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
            canActivate: [createPermissionGuard(QuizPermissionSelectors.canView)],
          },
          { ...board, path: QuizRoute.Complete },
          {
            path: QuizRoute.QuizNew,
            data,
            loadComponent: () => import('./authoring/new/quiz-new.component').then(m => m.QuizNewComponent),
            canActivate: [createPermissionGuard(QuizBoardSelectors.canCreate)],
            canDeactivate,
          },
          {
            ...quiz(`${QuizRoute.Admin}/:id`, QuizLoadResolver, () =>
              import('./authoring/editor/quiz-admin-view.component').then(m => m.QuizAdminViewComponent),
            ),
            canActivate: [createPermissionGuard(QuizPermissionSelectors.canView, QuizRoutes.openQuiz)],
            canDeactivate,
          },
          {
            ...quiz(`${QuizRoute.QuizAdminResult}/:id`, QuizLoadResolver, () =>
              import('./results/quiz-admin-result.component').then(m => m.QuizAdminResultComponent),
            ),
            canActivate: [createPermissionGuard(QuizPermissionSelectors.canViewProgress, QuizRoutes.openQuiz)],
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
