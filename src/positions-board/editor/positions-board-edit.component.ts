import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { BasePositionsBoardForm } from './base-positions-board-form';
import { CarryService } from './carrying/carry.service';
import { editorParts } from './editor-parts';
import type { PositionsBoard } from '../data/board/positions-board';
import { type CardName, UpdatePositionsBoard } from '../data/board/positions-board.actions';

@Component({
  selector: 'positions-board-edit',
  imports: editorParts,
  templateUrl: './positions-board-editor.html',
  styleUrl: './positions-board-editor.scss',
  providers: [CarryService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PositionsBoardEditComponent extends BasePositionsBoardForm {
  private readonly loaded = inject(ActivatedRoute).snapshot.data;
  protected readonly board = signal<PositionsBoard>(this.loaded['positionsBoard']);

  constructor() {
    super();
    // The former page's form has heard of this board as well.
    this.resetForm();
    this.name(this.loaded['positionsBoardPositions']);
    this.restore(this.keepWork(`${this.board().id}`));
  }

  protected createSave(names: CardName[]) {
    return new UpdatePositionsBoard(names);
  }
}
