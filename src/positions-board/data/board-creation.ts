import { Injectable, inject } from '@angular/core';
import { concatMap, filter, first, from, map, switchMap } from 'rxjs';
import type { PositionCard } from './position-card';
import { PositionsBoard } from './positions-board';
import { PositionsBoardApiService } from './positions-board-api.service';
import { PositionsBoardListApiService } from './positions-board-list-api.service';
import { PositionsBoardPositionListApiService } from './positions-board-position-list-api.service';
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

  store(board: PositionsBoard) {
    return this.creation.store(draft, board, {
      create: board => this.api.create(board),
      find: lost => this.find(lost),
      update: (board, { id }) => this.api.update(new PositionsBoard({ ...board, id })),
    });
  }

  private find(lost: PositionsBoard) {
    return this.listApi.search({ folderId: lost.parentDirectoryId, query: '', personIds: [] }).pipe(
      switchMap(boards => from(boards ?? [])),
      filter(({ name }) => name === lost.name.trim()),
      concatMap(board => this.positionsApi.get(board.id).pipe(map(cards => ({ board, cards })))),
      first(({ cards }) => areSame(cards ?? [], lost.positionsBoardPositions!), null),
      map(found => found?.board),
    );
  }
}

/** To whoever looks at them: their ids are the server's. */
function areSame(some: readonly PositionCard[], others: readonly PositionCard[]) {
  const [shown, other] = [some, others].map(cards =>
    JSON.stringify(cards.map(({ name, people }) => [name.trim(), people.map(({ personId }) => personId)])),
  );
  return shown === other;
}
