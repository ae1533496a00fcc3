import { createSelector } from '@ngxs/store';
import { ConversationsState } from '~/chat/data/conversations/conversations.state';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';

/** The conversation, if it is one of the person's and may disturb them now. */
export function heardConversation(conversationId: number) {
  return createSelector([ConversationsState.all, CurrentUserSelectors.isDoNotDisturb], (all, isDoNotDisturb) =>
    isDoNotDisturb ? undefined : all.find(({ id, isMute }) => id === conversationId && !isMute),
  );
}
