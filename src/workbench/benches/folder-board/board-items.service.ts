import { HttpClient } from '@angular/common/http';
import { Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { type Subscription, tap } from 'rxjs';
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
  private request?: Subscription;
  private folderId: number | null = null;

  readonly items = signal<BoardItem[]>([]);
  readonly status = signal<'loading' | 'loaded' | 'failed'>('loading');

  constructor() {
    inject(Actions)
      .pipe(ofActionDispatched(AfterDeleteDirectories), takeUntilDestroyed())
      .subscribe(({ currentDirectoryId }) => this.load(currentDirectoryId));
  }

  load(folderId: number | null, query = '') {
    this.folderId = folderId;
    this.status.set('loading');
    this.request?.unsubscribe();
    this.request = this.http.post<BoardItem[]>('/api/PositionsBoard/Search', { folderId, query }).subscribe({
      next: items => {
        this.items.set(items);
        this.status.set('loaded');
      },
      error: () => this.status.set('failed'),
    });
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

  clear() {
    this.items.set([]);
    this.status.set('loading');
  }
}
