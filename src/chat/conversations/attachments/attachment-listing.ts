import { DestroyRef, type Signal, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Sort } from '@angular/material/sort';
import { Actions, Store, ofActionCompleted, ofActionDispatched, ofActionSuccessful, select } from '@ngxs/store';
import { listingOf } from '~/chat/data/attachments/attachment-order';
import { AttachmentsSearchModel } from '~/chat/data/attachments/attachments-search-model';
import { ChatAttachmentHelper } from '~/chat/data/attachments/chat-attachment.helper';
import { ChatAttachmentsSelectors } from '~/chat/data/attachments/chat-attachments.selectors';
import * as AttachmentsActions from '~/chat/data/chat-message-attachments.actions';
import type { FileKind } from '~/core/enums/files';
import { ViewMode } from '~/core/enums/layout';

/**
 * The open conversation's files for as long as their browser stands: which are asked for, in what order, and how many.
 * To be made in an injection context.
 */
export class AttachmentListing {
  private readonly actions = inject(Actions);
  private readonly store = inject(Store);

  readonly search = select(ChatAttachmentsSelectors.search);
  readonly entries = select(ChatAttachmentsSelectors.currentAttachments);
  readonly isLoading = select(ChatAttachmentsSelectors.isLoading);
  readonly conversationId = computed(() => this.search()?.conversationId);
  readonly isGridView = computed(() => this.search()?.displayMode !== ViewMode.List);
  /** Another value is another list, not a further page. */
  readonly key = computed(() => `${this.conversationId()} ${listingOf(this.search())}`);
  /** All that was asked for has come, so there may be more. */
  readonly isPageFull = computed(() => {
    const search = this.search();
    return !!search && this.entries().length >= search.skip + search.limit;
  });

  private readonly failedLoad = signal<AttachmentsActions.GetAttachmentsForCurrentConversation | null>(null);
  readonly hasFailed = computed(() => !!this.failedLoad() && !this.isLoading());

  private readonly count = select(ChatAttachmentsSelectors.attachmentsCount);
  /** No further page is to come. */
  readonly isWhole = computed(
    () => this.entries().length === this.count() || !(this.isPageFull() || this.isLoading() || this.hasFailed()),
  );

  constructor(private readonly pageSize: Signal<number>) {
    this.followActions();
    effect(() => {
      const id = this.conversationId();
      if (id) untracked(() => this.open(id));
    });
    effect(() => {
      const size = pageSize();
      untracked(() => this.resize(size));
    });
    inject(DestroyRef).onDestroy(() => this.store.dispatch(new AttachmentsActions.ClearCurrentAttachments()));
  }

  loadNextPage() {
    if (this.isLoading() || !this.search()) return;
    this.store.dispatch(new AttachmentsActions.UpdateLazyLoadConversationSearchAttachments(this.searchWith({})));
  }

  retry() {
    const { isForceReplace } = this.failedLoad()!;
    this.store.dispatch(new AttachmentsActions.GetAttachmentsForCurrentConversation(isForceReplace));
  }

  sortBy({ active, direction }: Sort) {
    this.list(this.searchWith({ sort: active as AttachmentsSearchModel['sort'], direction: direction || 'desc' }));
  }

  filterBy(fileEntryTypes: FileKind[]) {
    const search = this.searchWith({ fileEntryTypes });
    if (listingOf(search) !== listingOf(this.search())) this.list(search);
  }

  onSwitchView() {
    const displayMode = this.isGridView() ? ViewMode.List : ViewMode.Grid;
    this.store.dispatch(new AttachmentsActions.UpdateConversationSearchAttachments(this.searchWith({ displayMode })));
  }

  private open(conversationId: number) {
    this.store.dispatch(new AttachmentsActions.SetAttachmentsLimit(this.pageSize()));
    this.list(ChatAttachmentHelper.getDefaultSearchModel(conversationId, this.pageSize()));
  }

  /** A smaller page takes nothing away from what is shown: it may be selected, or in the details. */
  private resize(pageSize: number) {
    if (!this.search() || this.search()!.limit === pageSize) return;
    this.store.dispatch(new AttachmentsActions.SetAttachmentsLimit(pageSize));
    if (!this.isPageFull()) this.store.dispatch(new AttachmentsActions.LazyLoadConversationAttachments(false));
  }

  /** As far as it is shown. */
  private readAnew() {
    const search = this.searchWith({ limit: Math.max(this.pageSize(), this.entries().length) });
    this.store.dispatch([
      new AttachmentsActions.UpdateConversationSearchAttachments(search),
      new AttachmentsActions.LazyLoadConversationAttachments(false),
    ]);
  }

  private list(search: AttachmentsSearchModel) {
    this.store.dispatch(new AttachmentsActions.UpdateFilterConversationSearchAttachments(search));
  }

  private searchWith(changes: Partial<AttachmentsSearchModel>) {
    return new AttachmentsSearchModel({ ...this.search(), limit: this.pageSize(), ...changes });
  }

  private followActions() {
    const load = AttachmentsActions.GetAttachmentsForCurrentConversation;
    this.actions.pipe(ofActionDispatched(load), takeUntilDestroyed()).subscribe(() => this.failedLoad.set(null));
    this.actions
      .pipe(ofActionCompleted(load), takeUntilDestroyed())
      .subscribe(({ action, result }) => result.error && this.failedLoad.set(action));
    this.actions
      .pipe(ofActionSuccessful(AttachmentsActions.ResetAllAttachments), takeUntilDestroyed())
      .subscribe(() => this.readAnew());
  }
}
