import { createSelector } from '@ngxs/store';
import { ChatFilterHelper } from './chat-filter.helper';
import { ChatFilterContentType, type ChatFilteredItemHeader } from './chat-filtered-item';
import { ContactsStateSelectors } from '~/chat/data/contacts/contacts-state.selectors';
import { GroupsStateSelectors } from '~/chat/data/contacts/groups-state.selectors';
import { ConversationsSelectors } from '~/chat/data/conversations/conversations.selectors';
import { AvailabilityStatus } from '~/core/enums/people';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';
import { HubStateSelectors } from '~/hub/hub-state.selectors';

export class ChatFilterSelectors {
  /**
   * Selects a function that returns the results for a query. While one section of the results is expanded, the other
   * section is omitted.
   */
  static readonly chatFilteredItems = createSelector(
    [
      ConversationsSelectors.allProcessed,
      ContactsStateSelectors.all,
      ContactsStateSelectors.activeContacts,
      GroupsStateSelectors.allGroups,
      CurrentUserSelectors.userId,
    ],
    (chats, contacts, activeContacts, groups, userId) => (query: string, headers: ChatFilteredItemHeader[]) => {
      if (!query) return [];
      const isAnyExpanded = headers.some(({ expanded }) => expanded);
      return headers
        .filter(({ expanded }) => expanded || !isAnyExpanded)
        .flatMap(header =>
          header.contentType === ChatFilterContentType.Contacts
            ? ChatFilterHelper.getContactsFilteredItems(query, header, activeContacts, userId, isAnyExpanded)
            : ChatFilterHelper.getGroupConversationsFilteredItems(
                query,
                header,
                chats,
                groups,
                contacts,
                isAnyExpanded,
              ),
        );
    },
  );

  static readonly availablePeople = createSelector(
    [HubStateSelectors.onlinePeople],
    people => new Map([...people].filter(([, status]) => status === AvailabilityStatus.Available)),
  );
}
