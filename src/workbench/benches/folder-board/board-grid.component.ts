import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatMenuItem } from '@angular/material/menu';
import type { BoardItem } from './board-items.service';
import { OrderByPipe } from '~/core/pipes/order-by.pipe';
import { BaseDirectoryGrid } from '~/shared/directories/base-directory-grid';
import { BoardTileDirective } from '~/shared/directories/board-tile.directive';
import { FolderTileComponent } from '~/shared/directories/folder-tile.component';
import { MultiSelectDirective } from '~/shared/multi-select/multi-select.directive';
import { TileComponent } from '~/shared/tiles/tile.component';
import { TilesModule } from '~/shared/tiles/tiles.module';

@Component({
  selector: 'board-grid',
  imports: [
    BoardTileDirective,
    FolderTileComponent,
    MatIcon,
    MatMenuItem,
    MultiSelectDirective,
    OrderByPipe,
    TileComponent,
    TilesModule,
  ],
  templateUrl: './board-grid.component.html',
  styles: `
    :host {
      flex: 1;
      min-height: 0;
    }

    .scroller {
      position: relative;
      height: 100%;
      padding-left: 16px;
      overflow: auto;
    }

    // Room to bring the last tile up from under the button that floats there.
    :host(.mobile) .scroller {
      padding-bottom: 72px;
    }

    .tiles {
      display: flex;
      flex-wrap: wrap;
    }

    .item {
      width: 215px;
      height: 174px;
      margin: 0 12px 10px 0;
      border: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoardGridComponent extends BaseDirectoryGrid {
  readonly items = input.required<BoardItem[]>();
}
