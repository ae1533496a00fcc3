import { DestroyRef, type Signal, computed, effect, inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store, select } from '@ngxs/store';
import { injectActionsUnderWay } from './actions-under-way';
import { holdsLastMessage, newerPageFrom, olderPageFrom } from './history-ends';
import {
  LastMessageLoaded,
  LoadMessagesAfterMessageWithIndex,
  LoadMessagesBeforeMessageWithIndex,
} from '~/chat/data/chat-messages.actions';
import { MessagesState } from '~/chat/data/messages/messages.state';
import type { ChatMessage } from '~/core/models/chat-message';
import type { Conversation } from '~/core/models/conversation';

type PageLoad = LoadMessagesBeforeMessageWithIndex | LoadMessagesAfterMessageWithIndex;

/** A wheel asks many times a second. */
const pauseAfterFailure = 250;
const pauseAfterEmptyPage = 10_000;

/**
 * Asks for the pages before and after a history's messages, however often it is told to: one at a time in each
 * direction, and a failed one again the next time. It also tells the slice when the last message has come.
 * To be made in an injection context.
 */
export class HistoryPaging {
  private readonly store = inject(Store);
  private readonly destroyRef = inject(DestroyRef);
  private readonly isKnownAtEnd = select(MessagesState.isLastCurrentMessageLoaded);
  private readonly allPages = injectActionsUnderWay(
    LoadMessagesBeforeMessageWithIndex,
    LoadMessagesAfterMessageWithIndex,
  );
  private readonly pages = computed(() =>
    this.allPages().filter(({ conversationId }) => conversationId === this.conversation()?.id),
  );
  private readonly holdsLast = computed(() => {
    const conversation = this.conversation();
    return !!conversation && holdsLastMessage(conversation, this.messages());
  });

  readonly isLoadingOlder = computed(() => this.isLoading(LoadMessagesBeforeMessageWithIndex));
  readonly isLoadingNewer = computed(() => this.isLoading(LoadMessagesAfterMessageWithIndex));
  /** The slice itself fetches what a history at its end has missed, so that one has no newer page. */
  readonly hasNewer = computed(() => this.messages().length > 0 && !this.holdsLast() && !this.isKnownAtEnd());

  /** By request, when it may be made again. */
  private readonly notBefore = new Map<string, number>();

  constructor(
    private readonly conversation: Signal<Conversation | null | undefined>,
    private readonly messages: Signal<ChatMessage[]>,
  ) {
    effect(() => {
      if (this.holdsLast() && !this.isKnownAtEnd()) untracked(() => this.store.dispatch(new LastMessageLoaded()));
    });
  }

  loadMessagesBefore() {
    const conversation = this.conversation();
    const index = olderPageFrom(this.messages());
    if (!conversation || !index || this.isLoadingOlder()) return;
    this.load(new LoadMessagesBeforeMessageWithIndex(conversation.id, index, false, true, 0));
  }

  loadMessagesAfter() {
    const conversation = this.conversation();
    const index = conversation && newerPageFrom(conversation, this.messages());
    if (!conversation || !index || this.isLoadingNewer()) return;
    this.load(new LoadMessagesAfterMessageWithIndex(conversation.id, index, false));
  }

  private load(page: PageLoad) {
    const key = JSON.stringify(page);
    if (performance.now() < (this.notBefore.get(key) ?? 0)) return;
    const shown = () => this.store.selectSnapshot(MessagesState.currentMessages);
    const { length } = shown();
    const pause = (time: number) => this.notBefore.set(key, performance.now() + time);
    this.store
      .dispatch(page)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        complete: () => shown().length === length && pause(pauseAfterEmptyPage),
        error: () => pause(pauseAfterFailure),
      });
  }

  private isLoading(kind: new (...args: never[]) => PageLoad) {
    return this.pages().some(page => page instanceof kind);
  }
}
