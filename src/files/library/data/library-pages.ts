import { Injectable, inject } from '@angular/core';
import type { StateContext } from '@ngxs/store';
import { EMPTY, type Observable, map, tap } from 'rxjs';
import { type Order, idsOf } from './entity-list-operators';
import { CheckTheNeedToDisplayEmptyState } from './file-manager.actions';
import { LibraryListing } from './library-listing';
import type { LibraryFilesStateModel } from './library.token';
import { type PageQuery, withFirstPage, withFurtherPage } from './listing-rules';
import { askForLatest } from '~/core/api/ask-for-latest';
import { NotificationType } from '~/core/enums/notifications';
import type { SearchRequest } from '~/core/models/search-request';
import { whenEnded } from '~/core/store/when-ended';
import type { FileEntry } from '~/files/data/file-entry';
import { FileManagerApiService } from '~/files/data/file-manager-api.service';
import { GetFilesCount } from '~/files/data/files.actions';
import { FileManagerMode } from '~/files/data/files.enums';
import { NotificationsGetNotificationsByRouteParams } from '~/notifications/notifications.actions';

type Context = StateContext<LibraryFilesStateModel>;

/** Loads the pages of the files slice. Each first page begins a new listing, and replies for a former one are dropped. */
@Injectable({ providedIn: 'root' })
export class LibraryPages {
  private readonly api = inject(FileManagerApiService);
  private readonly listing = inject(LibraryListing);
  private turn = 0;

  reset({ patchState }: Context) {
    this.turn++;
    patchState({ files: [], last: [], isLastFileLoaded: false, isNextPageFailed: false, status: 'unasked' });
  }

  loadFirst(context: Context) {
    return this.loadSorted(context, this.listing.fileOrder).pipe(tap(files => this.loadExtras(context, files)));
  }

  loadSorted(context: Context, order: Order) {
    const query = { ...this.listing.pageQuery, ...order };
    return this.begin(context, this.ask(query), query.limit);
  }

  /** They all come at once. */
  loadRecent(context: Context) {
    return this.begin(context, this.api.loadRecentFiles(), Infinity).pipe(
      tap(files => this.loadExtras(context, files)),
    );
  }

  /** As many files as are listed. Whoever looks at them needn't notice. */
  renew({ dispatch, getState, patchState }: Context) {
    if (this.listing.isRecent || getState().status !== 'loaded') return EMPTY;
    const limit = () => Math.max(this.listing.filter.limit, getState().files.length);
    return askForLatest(
      () => getState().files,
      () => this.whileLatest(this.ask({ ...this.listing.pageQuery, limit: limit() })),
    ).pipe(
      tap(files => {
        patchState(withFirstPage(getState(), files, limit()));
        dispatch(new CheckTheNeedToDisplayEmptyState());
      }),
    );
  }

  loadNext(context: Context) {
    const { getState, patchState } = context;
    if (getState().isLastFileLoaded || !this.canGoOn(context)) return EMPTY;
    patchState({ isLazyLoading: true, isNextPageFailed: false });
    return this.loadChunk(context, { skip: getState().files.length, limit: this.listing.filter.limit }).pipe(
      whenEnded(() => patchState({ isLazyLoading: false })),
    );
  }

  loadChunk(context: Context, chunk: SearchRequest) {
    if (!this.canGoOn(context)) return EMPTY;
    const { pageQuery, fileOrder } = this.listing;
    const query = { ...pageQuery, ...chunk, ...fileOrder, fileEntryTypes: pageQuery.fileEntryTypes };
    const { turn } = this;
    return this.whileLatest(this.ask(query)).pipe(
      tap({
        next: page => {
          context.patchState(withFurtherPage(context.getState(), page, query.limit));
          context.dispatch(new CheckTheNeedToDisplayEmptyState());
        },
        error: () => turn === this.turn && this.offerRetry(context),
      }),
    );
  }

  private offerRetry({ getState, patchState }: Context) {
    patchState({ isNextPageFailed: !getState().isLastFileLoaded });
  }

  private begin({ dispatch, getState, patchState }: Context, request: Observable<FileEntry[]>, limit: number) {
    this.turn++;
    patchState({ status: 'loading', isNextPageFailed: false });
    return this.whileLatest(request).pipe(
      tap({
        next: page => patchState({ ...withFirstPage(getState(), page, limit), status: 'loaded' }),
        error: () => patchState({ status: 'failed' }),
      }),
      whenEnded(() => dispatch(new CheckTheNeedToDisplayEmptyState())),
    );
  }

  /** While a first page is awaited or has failed, the listed files are no measure of where the next one starts. */
  private canGoOn({ getState }: Context) {
    return !this.listing.isRecent && !['loading', 'failed'].includes(getState().status);
  }

  /** Nobody waits for these, and the listing stands without them. */
  private loadExtras({ dispatch }: Context, files: FileEntry[]) {
    dispatch([
      new GetFilesCount(this.listing.mode),
      new NotificationsGetNotificationsByRouteParams(NotificationType.Library, idsOf(files)),
    ]);
  }

  private ask(query: PageQuery) {
    return this.listing.mode === FileManagerMode.my ? this.api.loadFiles(query) : this.api.loadSharedFiles(query);
  }

  private whileLatest(request: Observable<FileEntry[] | null>) {
    return request.pipe(
      this.listing.whileOpen(() => this.turn),
      map(page => page ?? []),
    );
  }
}
