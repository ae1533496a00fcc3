import { Injectable, inject } from '@angular/core';
import { Actions, Store, ofActionDispatched } from '@ngxs/store';
import { filter, map, take, takeUntil, tap } from 'rxjs';
import { addPage, changeWall, findPost, showFirstPage } from './held-posts';
import { type WallContext, WallChanges } from './wall-changes';
import { DashboardPermissionSelectors } from '../dashboard-permission.selectors';
import { DashboardPostApiService } from '../dashboard-post-api.service';
import type { DashboardPostItem } from '../dashboard-post-item';
import { DashboardPostSearch } from '../dashboard-post-search';
import { SearchCurrentCoachCommentsList, SearchPosts } from '../dashboard.actions';
import { DashboardService } from '../dashboard.service';
import { LoadAllDashboardConversations } from '~/chat/data/chat-conversations.actions';
import { whileSame } from '~/core/api/while-same';
import { askForTeam } from '~/core/session/ask-for-team';
import { CurrentUserState } from '~/core/session/current-user.state';

/** Brings posts to the wall: its first page, the pages after it, and the one that a link names. */
@Injectable({ providedIn: 'root' })
export class PostLoading {
  private readonly api = inject(DashboardPostApiService);
  private readonly changes = inject(WallChanges);
  private readonly dashboard = inject(DashboardService);
  private readonly store = inject(Store);
  private readonly searches = inject(Actions).pipe(ofActionDispatched(SearchPosts));
  private areCommentsUncounted = false;

  initialLoad(context: WallContext) {
    this.countAgain(context);
    const { getState, dispatch } = context;
    const { isLoaded, loadedTeamId, status } = getState();
    if (isLoaded && loadedTeamId === this.teamId()) return;
    if (status !== 'loading') return dispatch(new SearchCurrentCoachCommentsList());
    return this.store
      .select(() => getState().status)
      .pipe(
        filter(status => status !== 'loading'),
        take(1),
      );
  }

  search(context: WallContext, search: DashboardPostSearch) {
    const { getState, patchState } = context;
    const query = search.query ?? '';
    const readingPlace = query === getState().currentSearch ? getState().readingPlace : null;
    patchState({ status: 'loading', currentSearch: query, readingPlace });
    return this.ask(search).pipe(
      tap(({ reply, later }) => {
        patchState({
          ...showFirstPage(getState(), reply, later),
          isLoadedTeamWithComments: reply.length > 0 || !!query,
          loadedTeamId: this.teamId(),
          isLoaded: true,
          status: 'loaded',
          nextPage: 'loaded',
        });
        this.loadConversations(context, reply);
      }),
      tap({
        error: () => patchState({ status: 'failed', isLoaded: false }),
        // No reply counted, as the server is in another team. The synchronization tells so, but waits for this end.
        complete: () => getState().status === 'loading' && patchState({ status: null }),
      }),
    );
  }

  loadMore(context: WallContext, search: DashboardPostSearch) {
    const { getState, patchState } = context;
    if (getState().nextPage === 'loading') return;
    patchState({ nextPage: 'loading' });
    return this.ask(search).pipe(
      whileSame(() => this.teamId()),
      tap(({ reply, later }) => {
        patchState(addPage(getState(), reply, later));
        this.loadConversations(context, reply);
      }),
      takeUntil(this.searches),
      tap({ error: () => patchState({ nextPage: 'failed' }), complete: () => patchState({ nextPage: 'loaded' }) }),
    );
  }

  /** Shows it at once where the list has it. */
  loadOne(context: WallContext, id: number) {
    const { getState, patchState } = context;
    // An address may name anything.
    if (!Number.isSafeInteger(id)) return patchState({ singlePost: null, singleStatus: 'loaded' });
    patchState({ singlePost: findPost(getState(), id) ?? null, singleStatus: 'loading' });
    return this.ask(new DashboardPostSearch({ parentCommentIds: [id] })).pipe(
      tap(({ reply, later }) => {
        const singlePost = reply.find(post => post.id === id) ?? null;
        const { singlePost: latest } = changeWall({ ...getState(), singlePost }, later);
        patchState({ singlePost: latest, singleStatus: 'loaded' });
        this.loadConversations(context, reply);
      }),
      tap({ error: () => patchState({ singleStatus: 'failed' }) }),
    );
  }

  /** Nobody waits for the comments' numbers, nor goes without posts because they failed. */
  loadConversations({ dispatch }: WallContext, posts: DashboardPostItem[]) {
    const ids = posts.flatMap(({ conversationId }) => conversationId ?? []);
    if (!ids.length || !this.store.selectSnapshot(DashboardPermissionSelectors.canViewComments)) return;
    dispatch(new LoadAllDashboardConversations(ids)).subscribe({ error: () => (this.areCommentsUncounted = true) });
  }

  private countAgain(context: WallContext) {
    if (!this.areCommentsUncounted) return;
    this.areCommentsUncounted = false;
    const { posts, singlePost } = context.getState();
    this.loadConversations(context, singlePost ? [singlePost, ...posts] : posts);
  }

  private ask(search: DashboardPostSearch) {
    const request = askForTeam(
      this.store,
      () => this.api.search(search),
      reply => reply?.[0]?.programId,
    );
    const userId = this.store.selectSnapshot(CurrentUserState.userId);
    return this.changes.noteDuring(request.pipe(map(reply => this.dashboard.processPosts(reply, userId))));
  }

  private teamId() {
    return this.store.selectSnapshot(CurrentUserState.currentTeamId);
  }
}
