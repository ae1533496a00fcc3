import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { BasePositionsBoardForm } from './base-positions-board-form';
import { CarryService } from './carrying/carry.service';
import { editorParts } from './editor-parts';
import { type CardName, CreatePositionsBoard, SavePositionsBoard } from '../data/board/positions-board.actions';
import { PositionsBoardState } from '../data/board/positions-board.state';
import { FeatureKind } from '~/core/enums/features';
import { LoadDirectories, ResetBreadcrumbs } from '~/shared/directories/data/directories.actions';

@Component({
  selector: 'positions-board-create',
  imports: editorParts,
  templateUrl: './positions-board-editor.html',
  styleUrl: './positions-board-editor.scss',
  providers: [CarryService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PositionsBoardCreateComponent extends BasePositionsBoardForm {
  private readonly unsaved = this.keepWork('new');
  protected readonly board = signal(this.open());

  constructor() {
    super();
    this.resetForm();
    this.restore(this.unsaved);
  }

  protected createSave(names: CardName[]) {
    return new SavePositionsBoard(names);
  }

  /** In the open folder; that is, once more, the one in which an unsaved board was begun. */
  private open() {
    if (this.unsaved) {
      const { folderId } = this.unsaved;
      const way = folderId ? new LoadDirectories(FeatureKind.PositionsBoard, folderId) : new ResetBreadcrumbs();
      this.store.dispatch(way);
    }
    this.store.dispatch(new CreatePositionsBoard());
    return this.store.selectSnapshot(PositionsBoardState.positionsBoard);
  }
}
