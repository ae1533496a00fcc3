import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, concatMap, filter, first, from, map, of, switchMap, tap } from 'rxjs';
import type { PositionCard } from './position-card';
import { PositionsBoard } from './positions-board';
import { PositionsBoardApiService } from './positions-board-api.service';
import { PositionsBoardListApiService } from './positions-board-list-api.service';
import { PositionsBoardPositionListApiService } from './positions-board-position-list-api.service';

interface Draft {
  /** As it left for the server, which hasn't answered. */
  sent?: PositionsBoard;
  /** Known once it was found there. */
  id?: number;
}

/** Stores a new board once: after a lost reply the next attempt first looks whether the board has arrived. */
@Injectable({ providedIn: 'root' })
export class BoardCreation {
  private readonly api = inject(PositionsBoardApiService);
  private readonly listApi = inject(PositionsBoardListApiService);
  private readonly positionsApi = inject(PositionsBoardPositionListApiService);
  private draft: Draft = {};

  /** Another new board is opened. */
  begin() {
    this.draft = {};
  }

  store(board: PositionsBoard) {
    const { draft } = this;
    return this.find(draft).pipe(
      tap(id => (draft.id = id)),
      switchMap(id => (id ? this.api.update(new PositionsBoard({ ...board, id })) : this.create(board, draft))),
    );
  }

  private create(board: PositionsBoard, draft: Draft) {
    return this.api.create(board).pipe(
      tap({
        error: ({ status }: HttpErrorResponse) => {
          if (!status) draft.sent = board;
        },
      }),
    );
  }

  private find({ sent, id }: Draft): Observable<number | undefined> {
    if (id || !sent) return of(id);
    return this.listApi.search({ folderId: sent.parentDirectoryId, query: '', personIds: [] }).pipe(
      switchMap(boards => from(boards ?? [])),
      filter(({ name }) => name === sent.name.trim()),
      concatMap(board => this.positionsApi.get(board.id).pipe(map(cards => ({ id: board.id, cards })))),
      first(({ cards }) => areSame(cards ?? [], sent.positionsBoardPositions!), null),
      map(found => found?.id),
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
