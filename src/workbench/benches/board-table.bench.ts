import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatMenuItem } from '@angular/material/menu';
import { BenchCaseComponent } from '../bench-case.component';
import { BoardSelection } from '~/shared/directories/board-selection';
import { TableModule } from '~/shared/directories/table.module';
import { TileMenuComponent } from '~/shared/tiles/tile-menu.component';

const headers = [
  { name: 'Name', sortQuery: 'name' },
  { name: 'Created by', sortQuery: 'ownerName' },
  { name: 'Status', sortQuery: 'status' },
];

@Component({
  imports: [BenchCaseComponent, MatMenuItem, TableModule, TileMenuComponent],
  template: `
    @for (example of examples; track example.name) {
      <bench-case [name]="example.name">
        <zel-table>
          <zel-table-header [headers]="example.headers" [selection]="selection" [selectionItems]="rows" />
          <zel-table-list
            icon="folder"
            [model]="{ id: 0, name: 'Completed', isFolder: true }"
            [showCheckbox]="false"
            [showModified]="false"
            [showType]="false"
          />
          @for (row of rows; track row.id) {
            <zel-table-list
              icon="playlist_add_check"
              [model]="row"
              [selection]="selection"
              [selectionItems]="rows"
              [showModified]="false"
              [showType]="false"
            >
              <div role="cell">{{ row.ownerName }}</div>
              <div role="cell">Active</div>
              @if (example.headers !== headers) {
                <zel-tile-menu [id]="row.id"><button mat-menu-item type="button">Delete</button></zel-tile-menu>
              }
            </zel-table-list>
          }
        </zel-table>
      </bench-case>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoardTableBench {
  protected readonly headers = headers;
  protected readonly examples = [
    { name: 'with columns of its own', headers: [...headers, { name: 'Actions', sortQuery: 'actions' }] },
    { name: 'without actions', headers },
  ];
  protected readonly selection = new BoardSelection();
  protected readonly rows = [
    { id: 1, name: 'Offside', isFolder: false, ownerName: 'Maya Okafor' },
    {
      id: 2,
      name: 'Everything that a goalkeeper has to know about corners, throw-ins and long balls from the other half',
      isFolder: false,
      ownerName: 'Maximiliane-Friederike von und zu Hohenlohe-Langenburg',
    },
  ];
}
