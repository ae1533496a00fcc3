import { ScrollingModule } from '@angular/cdk/scrolling';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatMenuItem } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { select } from '@ngxs/store';
import { BoardMenuComponent } from './board-menu.component';
import { PositionsBoardLayoutSelectors } from '../data/layout/positions-board-layout.selectors';
import { PositionsBoardsSelectors } from '../data/list/positions-boards.selectors';
import { OrderByPipe } from '~/core/pipes/order-by.pipe';
import { BaseDirectoryList } from '~/shared/directories/base-directory-list';
import { ListPlaceDirective } from '~/shared/directories/list-place.directive';
import { TableModule } from '~/shared/directories/table.module';
import { TileMenuComponent } from '~/shared/tiles/tile-menu.component';

@Component({
  selector: 'positions-board-list',
  imports: [
    BoardMenuComponent,
    ListPlaceDirective,
    MatIcon,
    MatMenuItem,
    OrderByPipe,
    ScrollingModule,
    TableModule,
    TileMenuComponent,
    TranslatePipe,
  ],
  templateUrl: './positions-board-list.component.html',
  styles: `
    :host {
      display: flex;
      flex: 1;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PositionsBoardListComponent extends BaseDirectoryList {
  protected readonly rows = select(PositionsBoardsSelectors.positionsBoardItems);
  protected readonly columns = select(PositionsBoardLayoutSelectors.positionsBoardHeaders);
}
