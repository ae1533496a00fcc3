import { createSelector } from '@ngxs/store';
import type { Conversation } from '~/core/models/conversation';

/** No conversation is held until the chat's slices are there. */
export class ConversationsSelectors {
  static readonly all = createSelector([], (): Conversation[] => []);
  static readonly isLoading = createSelector([], () => false);
}
