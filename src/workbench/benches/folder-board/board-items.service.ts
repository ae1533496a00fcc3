import { HttpClient } from '@angular/common/http';
import { Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { tap } from 'rxjs';
import { AfterDeleteDirectories } from '~/shared/directories/data/directories.actions';

export interface BoardItem {
  id: number;
  name: string;
  /** Unix seconds. */
  updateTime: number;
}

/** Does for the bench what a feature's own slice does: it holds the items of the open folder. */
@Injectable()
export class BoardItemsService {
  private readonly http = inject(HttpClient);
  private folderId: number | null = null;

  readonly items = signal<BoardItem[]>([]);

  constructor() {
    inject(Actions)
      .pipe(ofActionDispatched(AfterDeleteDirectories), takeUntilDestroyed())
      .subscribe(({ currentDirectoryId }) => this.load(currentDirectoryId));
  }

  load(folderId: number | null, query = '') {
    this.folderId = folderId;
    this.http
      .post<BoardItem[]>('/api/PositionsBoard/Search', { folderId, query })
      .subscribe(items => folderId === this.folderId && this.items.set(items));
  }

  search(query: string) {
    this.load(this.folderId, query);
  }

  delete(ids: number[]) {
    return this.http.post('/api/PositionsBoard/Delete', { ids }).pipe(tap(() => this.remove(ids)));
  }

  remove(ids: number[]) {
    this.items.update(items => items.filter(({ id }) => !ids.includes(id)));
  }
}
