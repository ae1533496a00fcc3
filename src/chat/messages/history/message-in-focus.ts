import { Location } from '@angular/common';
import { afterNextRender, afterRenderEffect, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { Store, select } from '@ngxs/store';
import { filter, startWith } from 'rxjs';
import { HighlightMentionMessage } from '~/chat/data/chat-conversations.actions';
import { ConversationsSelectors } from '~/chat/data/conversations/conversations.selectors';
import { ChatLayoutSelectors } from '~/chat/data/layout/chat-layout.selectors';
import { ChatRoute, ExternalRoute, FeatureRoute } from '~/core/enums/routes';
import type { ChatMessage } from '~/core/models/chat-message';

/**
 * The uuid of the message that a link has led to. A link is followed once: its uuid is taken out of the slice and out
 * of the address, so the same link works again, and a reload opens the conversation as usual.
 */
export function injectMessageInFocus(reveal: (uuid: string) => void, drawn: () => readonly ChatMessage[]) {
  const store = inject(Store);
  const linked = select(ConversationsSelectors.messageUid);
  const conversationId = select(ConversationsSelectors.currentId);
  const inFocus = signal<string | null>(null);
  let frame = 0;

  effect(() => {
    conversationId();
    cancelAnimationFrame(frame);
    inFocus.set(null);
  });
  effect(() => {
    const uuid = linked();
    if (!uuid) return;
    untracked(() => {
      reveal(uuid);
      store.dispatch(new HighlightMentionMessage(null));
      // A message that is marked already blinks, or following its link again would show nothing.
      inFocus.set(inFocus() === uuid ? null : uuid);
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(() => (frame = requestAnimationFrame(() => inFocus.set(uuid))));
    });
  });
  // The mark goes with its row: whoever comes back to the message doesn't see it light up again.
  const isMarkDrawn = computed(() => drawn().some(({ uuid }) => uuid === inFocus()));
  afterRenderEffect(onCleanup => {
    if (isMarkDrawn()) onCleanup(() => inFocus.set(null));
  });
  keepAddressPlain();
  return inFocus.asReadonly();
}

/** Takes a message's uuid out of the chat page's address; any other address stays. */
export function keepAddressPlain() {
  const store = inject(Store);
  const location = inject(Location);
  const replace = () => {
    const id = store.selectSnapshot(ConversationsSelectors.currentId);
    const root = store.selectSnapshot(ChatLayoutSelectors.isExternal) ? ExternalRoute.Root : FeatureRoute.Root;
    const plain = `/${root}/${FeatureRoute.Chat}/${ChatRoute.Chats}/${id}`;
    if (location.path().startsWith(`${plain}/`)) location.replaceState(plain, '', location.getState());
  };
  inject(Router)
    .events.pipe(
      filter(event => event instanceof NavigationEnd),
      startWith(null),
      takeUntilDestroyed(),
    )
    .subscribe(replace);
  // The navigation that opens the chat has ended before the history is made.
  afterNextRender(replace);
}
