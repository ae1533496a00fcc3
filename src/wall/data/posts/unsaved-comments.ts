import type { Store } from '@ngxs/store';
import { UpdateBodyOfNotSentMessage } from '~/chat/data/chat-messages.actions';
import { ConversationsState } from '~/chat/data/conversations/conversations.state';
import { MessagesState } from '~/chat/data/messages/messages.state';
import { draftOf } from '~/chat/data/messages/not-sent-entries';
import { CurrentUserState } from '~/core/session/current-user.state';
import { KeptWork } from '~/core/session/kept-work';

const placeOf = (conversationId: number) => `wall/comments/${conversationId}`;

/** The texts that stand below posts and aren't sent. The chat holds them only as long as the page lives. */
export function unsavedComments(store: Store) {
  const comments = store.selectSnapshot(ConversationsState.allDashboard);
  return store.selectSnapshot(MessagesState.notSent).flatMap(({ conversationId, body, bodyText }) => {
    const { programId: teamId } = comments.find(({ id }) => id === conversationId) ?? {};
    if (!teamId || !bodyText?.trim()) return [];
    return { teamId, place: placeOf(conversationId), work: [body, bodyText], isAskedAbout: false };
  });
}

/** The words that wait there to be sent. */
export function unsentComment(store: Store, conversationId: number | undefined) {
  const notSent = store.selectSnapshot(MessagesState.notSent);
  return (conversationId && draftOf({ notSent }, conversationId)?.bodyText?.trim()) || undefined;
}

/** Puts back what a former page has left there. */
export function returnComment(store: Store, conversationId: number) {
  const isKnown = store.selectSnapshot(MessagesState.notSent).some(draft => draft.conversationId === conversationId);
  if (isKnown) return;
  const teamId = store.selectSnapshot(CurrentUserState.currentTeamId);
  const kept = KeptWork.take<[string, string]>({ teamId, place: placeOf(conversationId) });
  if (kept) store.dispatch(new UpdateBodyOfNotSentMessage(conversationId, ...kept));
}
