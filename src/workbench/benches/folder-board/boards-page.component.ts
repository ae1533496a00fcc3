import { ChangeDetectionStrategy, Component, computed, effect, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { filter, map } from 'rxjs';
import { BoardGridComponent } from './board-grid.component';
import { BoardItemsService } from './board-items.service';
import { BoardListComponent } from './board-list.component';
import { FeatureKind } from '~/core/enums/features';
import { ViewMode } from '~/core/enums/layout';
import { BaseDirectoryBoard } from '~/shared/directories/base-directory-board';
import * as DirectoriesActions from '~/shared/directories/data/directories.actions';
import { DirectoryHelper } from '~/shared/directories/data/directory.helper';
import { FolderBoardComponent } from '~/shared/directories/folder-board.component';
import { NewItemButtonModule } from '~/shared/directories/new-item-button.module';
import { NewItemFabModule } from '~/shared/directories/new-item-fab.module';
import { EmptyStateModule } from '~/shared/empty-states/empty-state.component';
import { MessageNoDataModule } from '~/shared/empty-states/message-no-data.component';

@Component({
  selector: 'boards-page',
  imports: [
    BoardGridComponent,
    BoardListComponent,
    EmptyStateModule,
    FolderBoardComponent,
    MessageNoDataModule,
    NewItemButtonModule,
    NewItemFabModule,
  ],
  templateUrl: './boards-page.component.html',
  styles: `
    :host {
      display: flex;
      height: 100%;
      border: 1px solid var(--hairline);
    }
  `,
  providers: [BoardItemsService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoardsPageComponent extends BaseDirectoryBoard {
  private readonly boards = inject(BoardItemsService);
  protected readonly folderId = toSignal(
    inject(ActivatedRoute).url.pipe(map(segments => Number(segments.at(-1)?.path) || null)),
    { initialValue: null },
  );

  protected readonly currentFeature = FeatureKind.PositionsBoard;
  protected readonly boardRoute = ['workbench', 'folder-board'];
  protected readonly hasDeleteAccess = signal(true);
  protected readonly items = this.boards.items;
  protected readonly selectionItems = computed(() =>
    DirectoryHelper.getConcatSelectionModel(this.items(), this.folders()),
  );
  protected readonly mode = signal(ViewMode.Grid);
  protected readonly ViewMode = ViewMode;
  protected readonly query = signal('');
  protected readonly opened = signal('');
  protected readonly status = computed(() => {
    if (this.haveFoldersFailed()) return 'failed';
    return this.areFoldersAwaited() ? 'loading' : this.boards.status();
  });

  constructor() {
    super();
    effect(() => this.load(this.folderId()));
  }

  protected switchView() {
    this.mode.update(mode => (mode === ViewMode.Grid ? ViewMode.List : ViewMode.Grid));
  }

  protected override onSearchChange(text: string) {
    super.onSearchChange(text);
    this.query.set(text);
    this.boards.search(text);
  }

  protected override onSearchClear() {
    super.onSearchClear();
    this.query.set('');
  }

  protected onOpenEntry(id: number) {
    this.opened.set(this.items().find(item => item.id === id)!.name);
  }

  protected onDeleteEntries(ids: number[]) {
    return this.boards.delete(ids);
  }

  protected onResetFeatureState() {
    this.boards.clear();
  }

  protected selectDialog(featureItemIds: number[], directoryIds: number[]) {
    this.openFolderSelectDialog('Boards')
      .pipe(filter(answer => !!answer))
      .subscribe(({ itemId: to }) => {
        const request = { directoryIds, featureItemIds, to, feature: this.currentFeature };
        this.boards.remove(featureItemIds);
        this.store.dispatch(new DirectoriesActions.MovedDirectories(request));
        this.clearSelection();
      });
  }

  /** What the routes of a feature do when a folder opens. */
  protected load(folderId: number | null) {
    if (!folderId) this.store.dispatch(new DirectoriesActions.ResetBreadcrumbs());
    this.store.dispatch([
      new DirectoriesActions.ResetSearchQuery(),
      new DirectoriesActions.LoadDirectories(this.currentFeature, folderId),
      new DirectoriesActions.LoadFoldersForBreadcrumbs(folderId),
    ]);
    this.query.set('');
    this.boards.load(folderId);
  }
}
