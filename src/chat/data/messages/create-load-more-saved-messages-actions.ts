import type { Store } from '@ngxs/store';
import { MessagesSelectors } from './messages.selectors';
import { LazyLoadSavedMessages, SetSearchSavedMessages } from '../chat-messages.actions';
import { MessageHelper } from '../rules/message.helper';
import { SearchRequest } from '~/core/models/search-request';

/** Returns the actions that load the next page of the saved messages. */
export function createLoadMoreSavedMessagesActions(store: Store) {
  const paging =
    store.selectSnapshot(MessagesSelectors.searchSavedMessages) ?? MessageHelper.getDefaultSavedMessagesSearchModel();
  const skip = store.selectSnapshot(MessagesSelectors.loadedSavedMessagesCount);
  return [new SetSearchSavedMessages(new SearchRequest({ ...paging, skip })), new LazyLoadSavedMessages()];
}
