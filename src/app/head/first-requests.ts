import { isSignIn } from '~/app/area';
import { calculateMaxVisibleMessages } from '~/chat/data/rules/visible-messages';
import { withQuery } from '~/core/api/with-query';
import { ChatRoute, FeatureRoute } from '~/core/enums/routes';

/** The first of them sets the time from which on the hub makes up for what the lists have missed. */
const session = [
  'MobileAppSync/GetSyncConfig',
  'Authorization/GetCurrent',
  'ProgramInfo',
  'ProgramInfoList',
  'Features',
];

const ofPage: Record<string, (...rest: string[]) => string[]> = {
  [FeatureRoute.Chat]: (section, id) => [
    ...(section === ChatRoute.Chats && Number(id) ? [lastMessages(Number(id))] : []),
    'Chat/GetChatConversations?onlyLocal=false',
    'Chat/GetContacts',
  ],
};

/** What the page at an address asks the server for first. */
export function firstRequests(hash: string) {
  if (isSignIn(hash)) return ['AppConfiguration'];
  const [area, page = '', ...rest] = hash.slice('#/'.length).split(/[/?;]/);
  return area === FeatureRoute.Root ? [...session, ...(ofPage[page]?.(...rest) ?? [])] : [];
}

function lastMessages(chatId: number) {
  const maxVisibleMessages = calculateMaxVisibleMessages();
  return withQuery('Chat/GetLastMessages', { chatId, maxVisibleMessages, onlyLocal: false, considerUnread: true });
}
