import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Navigate } from '@ngxs/router-plugin';
import { Actions, Store, ofActionDispatched } from '@ngxs/store';
import { AddPositionsBoard, EditPositionsBoard, ViewPositionsBoard } from './data/board/positions-board.actions';
import { boardsPath } from './data/guards/positions-board.guards';
import { PositionsBoardsResetFilter } from './data/list/positions-boards.actions';
import { PositionsBoardRoute } from './data/positions-board.enums';
import { SortOption } from '~/core/layout/layout.actions';
import { PageOutletComponent } from '~/shared/page-bases/page-outlet.component';

/** The frame around the pages of the positions boards. Also handles the actions that open one of these pages. */
@Component({
  selector: 'positions-boards-page',
  imports: [PageOutletComponent],
  template: '<zel-page-outlet shape="tiles" />',
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PositionsBoardsPageComponent {
  private readonly store = inject(Store);

  constructor() {
    inject(Actions)
      .pipe(ofActionDispatched(AddPositionsBoard, EditPositionsBoard, ViewPositionsBoard), takeUntilDestroyed())
      .subscribe(action => this.store.dispatch(new Navigate([...boardsPath, ...getBoardPagePath(action)])));
    inject(DestroyRef).onDestroy(() =>
      this.store.dispatch([new SortOption(['isFolder', 'name']), new PositionsBoardsResetFilter()]),
    );
  }
}

function getBoardPagePath(action: AddPositionsBoard | EditPositionsBoard | ViewPositionsBoard) {
  if (action instanceof EditPositionsBoard) return [PositionsBoardRoute.Edit, `${action.id}`];
  if (action instanceof ViewPositionsBoard) return [PositionsBoardRoute.View, `${action.id}`];
  return [PositionsBoardRoute.Create];
}
