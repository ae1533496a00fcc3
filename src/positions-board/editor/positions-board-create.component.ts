import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { BasePositionsBoardForm } from './base-positions-board-form';
import { CarryService } from './carrying/carry.service';
import { editorParts } from './editor-parts';
import { type CardName, CreatePositionsBoard, SavePositionsBoard } from '../data/positions-board.actions';
import { PositionsBoardState } from '../data/positions-board.state';

@Component({
  selector: 'positions-board-create',
  imports: editorParts,
  templateUrl: './positions-board-editor.html',
  styleUrl: './positions-board-editor.scss',
  providers: [CarryService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PositionsBoardCreateComponent extends BasePositionsBoardForm {
  protected readonly board = signal(this.open());

  constructor() {
    super();
    this.resetForm();
    this.keepWork('new');
  }

  protected createSave(names: CardName[]) {
    return new SavePositionsBoard(names);
  }

  private open() {
    this.store.dispatch(new CreatePositionsBoard());
    return this.store.selectSnapshot(PositionsBoardState.positionsBoard);
  }
}
