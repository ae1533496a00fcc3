import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterOutlet } from '@angular/router';
import { Navigate } from '@ngxs/router-plugin';
import { Actions, Store, ofActionDispatched } from '@ngxs/store';
import { boardsPath } from './data/guards/positions-board.guards';
import { AddPositionsBoard, EditPositionsBoard, ViewPositionsBoard } from './data/positions-board.actions';
import { PositionsBoardRoute } from './data/positions-board.enums';
import { PositionsBoardsResetFilter } from './data/positions-boards.actions';
import { SortOption } from '~/core/layout/layout.actions';
import { watchDeparture } from '~/core/navigation/watch-departure';
import { LoadingRowsComponent } from '~/shared/load-failure/loading-rows.component';

/** Around all pages of the boards: it goes where their actions lead, and waits for the next board. */
@Component({
  selector: 'positions-boards-page',
  imports: [LoadingRowsComponent, RouterOutlet],
  template: `
    <div class="page" [class.leaving]="isLeaving()" [inert]="isLeaving()"><router-outlet /></div>
    @if (isLeaving()) {
      <zel-loading-rows shape="tiles" />
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      height: 100%;
    }

    .page {
      display: flex;
      flex-direction: column;
      height: 100%;
    }

    // A quick answer replaces the page at once.
    .leaving {
      opacity: 0;
      visibility: hidden;
      transition: 0s 200ms;
      transition-property: opacity, visibility;
    }

    zel-loading-rows {
      position: absolute;
      inset: 100px 0 0; // below the toolbar

      @media (width >= 960px) {
        --tiles-in-row: 4;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PositionsBoardsPageComponent {
  private readonly store = inject(Store);
  protected readonly isLeaving = watchDeparture();

  constructor() {
    inject(Actions)
      .pipe(ofActionDispatched(AddPositionsBoard, EditPositionsBoard, ViewPositionsBoard), takeUntilDestroyed())
      .subscribe(action => this.store.dispatch(new Navigate([...boardsPath, ...pathOf(action)])));
    inject(DestroyRef).onDestroy(() =>
      this.store.dispatch([new SortOption(['isFolder', 'name']), new PositionsBoardsResetFilter()]),
    );
  }
}

function pathOf(action: AddPositionsBoard | EditPositionsBoard | ViewPositionsBoard) {
  if (action instanceof EditPositionsBoard) return [PositionsBoardRoute.Edit, `${action.id}`];
  if (action instanceof ViewPositionsBoard) return [PositionsBoardRoute.View, `${action.id}`];
  return [PositionsBoardRoute.Create];
}
