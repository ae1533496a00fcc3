import { ScrollingModule } from '@angular/cdk/scrolling';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatMenuItem } from '@angular/material/menu';
import { select } from '@ngxs/store';
import type { BoardItem } from './board-items.service';
import { OrderByPipe } from '~/core/pipes/order-by.pipe';
import { BaseDirectoryList } from '~/shared/directories/base-directory-list';
import { DirectoriesSelectors } from '~/shared/directories/data/directories.selectors';
import { DirectoryHelper } from '~/shared/directories/data/directory.helper';
import { TableModule } from '~/shared/directories/table.module';
import { TileMenuComponent } from '~/shared/tiles/tile-menu.component';

@Component({
  selector: 'board-list',
  imports: [MatIcon, MatMenuItem, OrderByPipe, ScrollingModule, TableModule, TileMenuComponent],
  template: `
    <zel-table>
      <zel-table-header [headers]="headers()" [selection]="selection()" [selectionItems]="selectionItems()" />
      <cdk-virtual-scroll-viewport itemSize="53">
        <zel-table-list
          *cdkVirtualFor="let row of rows() | orderBy: sortOption(); trackBy: idOf"
          [icon]="row.isFolder ? 'folder' : 'format_list_numbered'"
          [model]="row"
          [selection]="selection()"
          [selectionItems]="selectionItems()"
          [showModified]="!isMobile()"
          [showType]="!isMobile()"
          [tooltipText]="notifications().get(row.id)?.detail"
          (click)="onSelect(row.id, row.isFolder)"
        >
          <zel-tile-menu [id]="row.id" (click)="$event.stopPropagation()">
            <button mat-menu-item type="button" (click)="onMove(row.id, row.isFolder)">
              <mat-icon>forward</mat-icon>
              Move to…
            </button>
            <button mat-menu-item type="button" (click)="onDelete(row.id, row.isFolder, row.name)">
              <mat-icon>delete</mat-icon>
              Delete
            </button>
          </zel-tile-menu>
        </zel-table-list>
      </cdk-virtual-scroll-viewport>
    </zel-table>
  `,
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
export class BoardListComponent extends BaseDirectoryList {
  readonly items = input.required<BoardItem[]>();

  private readonly folders = select(DirectoriesSelectors.featureFolders);
  protected readonly rows = computed(() => DirectoryHelper.getConcatEntity(this.items(), this.folders()));
  protected readonly headers = computed(() => {
    const name = { name: 'Name', sortQuery: 'name' };
    const others = [
      { name: 'Type', sortQuery: 'type' },
      { name: 'Modified', sortQuery: 'updateTime' },
    ];
    return this.isMobile() ? [name] : [name, ...others, { name: 'Actions', sortQuery: 'actions' }];
  });

  protected idOf(_: number, { id, isFolder }: { id: number; isFolder: boolean }) {
    return isFolder ? -id : id;
  }
}
