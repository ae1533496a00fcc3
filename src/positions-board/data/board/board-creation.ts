import { Injectable, inject } from '@angular/core';
import { concatMap, filter, first, from, map, switchMap } from 'rxjs';
import { PositionsBoard } from './positions-board';
import { PositionsBoardApiService } from './positions-board-api.service';
import { PositionsBoardListApiService } from '../list/positions-board-list-api.service';
import type { PositionCard } from '../positions/position-card';
import { PositionsBoardPositionListApiService } from '../positions/positions-board-position-list-api.service';
import { SingleCreation } from '~/core/api/single-creation';

const draft = 'new';

/** Stores a new board once. */
@Injectable({ providedIn: 'root' })
export class BoardCreation {
  private readonly api = inject(PositionsBoardApiService);
  private readonly listApi = inject(PositionsBoardListApiService);
  private readonly positionsApi = inject(PositionsBoardPositionListApiService);
  private readonly creation = new SingleCreation<PositionsBoard, PositionsBoard>();

  /** Another new board is opened. */
  begin() {
    this.creation.forget(draft);
  }

  create(board: PositionsBoard) {
    return this.creation.store(draft, board, {
      create: board => this.api.create(board),
      knownIds: () => this.readFolder(board).pipe(map(boards => boards.map(({ id }) => id))),
      find: (lost, isNew) => this.find(lost, isNew),
      update: (board, { id }) => this.api.update(new PositionsBoard({ ...board, id })),
    });
  }

  private find(lost: PositionsBoard, isNew: (board: PositionsBoard) => boolean) {
    return this.readFolder(lost).pipe(
      switchMap(boards => from(boards)),
      filter(board => isNew(board) && board.name === lost.name.trim()),
      concatMap(board => this.positionsApi.get(board.id).pipe(map(cards => ({ board, cards })))),
      first(({ cards }) => areSame(cards ?? [], lost.positionsBoardPositions!), null),
      map(found => found?.board),
    );
  }

  /** The list that is held may have been searched, or be that of another folder. */
  private readFolder({ parentDirectoryId: folderId }: PositionsBoard) {
    return this.listApi.search({ folderId, query: '', personIds: [] }).pipe(map(boards => boards ?? []));
  }
}

/** To whoever looks at them: their ids are the server's. */
function areSame(some: readonly PositionCard[], others: readonly PositionCard[]) {
  const [shown, other] = [some, others].map(cards =>
    JSON.stringify(cards.map(({ name, people }) => [name.trim(), people.map(({ personId }) => personId)])),
  );
  return shown === other;
}
