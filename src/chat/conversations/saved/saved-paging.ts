import { DestroyRef, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, Store, ofActionDispatched, select } from '@ngxs/store';
import { takeUntil } from 'rxjs';
import { GetSavedMessages, GetSavedMessagesCount, ResetSavedMessages } from '~/chat/data/chat-messages.actions';
import { MessagesSelectors } from '~/chat/data/messages/messages.selectors';
import { MessagesState } from '~/chat/data/messages/messages.state';
import { nextSavedPage } from '~/chat/data/messages/next-saved-page';
import { injectActionsUnderWay } from '~/chat/messages/history/shared/actions-under-way';

const firstPause = 500;
const longestPause = 30_000;

/**
 * Fetches the next page of saved messages, however often it is told to, and by itself while there is nothing to show.
 * A failed page is tried again after a pause that doubles. To be made in an injection context.
 */
export class SavedPaging {
  private readonly store = inject(Store);
  private readonly destroyRef = inject(DestroyRef);
  private readonly resets = inject(Actions).pipe(ofActionDispatched(ResetSavedMessages));
  private readonly held = select(MessagesState.savedMessages);
  private readonly total = select(MessagesSelectors.savedMessagesCount);
  private readonly pages = injectActionsUnderWay(GetSavedMessages);

  /** The counts at which a page brought nothing: the total is wrong or unknown, and asking again would not help. */
  private readonly fruitlessAt = signal('');
  private readonly counts = computed(() => `${this.held().length} of ${this.total()}`);
  private pause = firstPause;
  private nextTry?: ReturnType<typeof setTimeout>;

  readonly isLoading = computed(() => this.pages().length > 0);
  readonly hasMore = computed(
    () => this.held().length < (this.total() ?? Infinity) && this.counts() !== this.fruitlessAt(),
  );
  readonly hasFailed = signal(false);

  constructor() {
    this.store.dispatch(new GetSavedMessagesCount(false));
    effect(() => {
      const showsNothing = this.held().every(({ isDeleted }) => isDeleted);
      if (showsNothing && this.hasMore() && !this.isLoading()) untracked(() => this.loadMessages());
    });
    this.resets.pipe(takeUntilDestroyed()).subscribe(() => this.startOver());
    this.destroyRef.onDestroy(() => clearTimeout(this.nextTry));
  }

  loadMessages() {
    if (!this.hasFailed()) this.tryNow();
  }

  tryNow() {
    clearTimeout(this.nextTry);
    if (!this.hasMore()) return this.hasFailed.set(false);
    if (this.isLoading()) return;
    const counts = this.counts();
    this.store
      .dispatch(nextSavedPage(this.store))
      .pipe(takeUntil(this.resets), takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: () => {
          this.startOver();
          if (this.counts() === counts) this.fruitlessAt.set(counts);
        },
        error: () => this.waitAndTry(),
      });
  }

  private waitAndTry() {
    this.hasFailed.set(true);
    this.nextTry = setTimeout(() => this.tryNow(), this.pause);
    this.pause = Math.min(2 * this.pause, longestPause);
  }

  private startOver() {
    clearTimeout(this.nextTry);
    this.pause = firstPause;
    this.hasFailed.set(false);
    this.fruitlessAt.set('');
  }
}
