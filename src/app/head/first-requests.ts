import { isSignIn } from '../area';
import { calendarRequests } from '~/calendar/data/first-requests';
import { calculateMaxVisibleMessages } from '~/chat/data/rules/visible-messages';
import { withQuery } from '~/core/api/with-query';
import { ChatRoute, FeatureRoute, ManageTeamsRoute, OrgSettingsRoute, TeamSettingsRoute } from '~/core/enums/routes';
import { libraryRequests } from '~/files/data/first-requests';
import { rosterRequests } from '~/people/roster/data/first-requests';
import { boardRequests } from '~/positions-board/data/board/first-requests';
import { quizRequests } from '~/quizzes/data/navigation/first-requests';

/** The first of them sets the time from which on the hub makes up for what the lists have missed. */
const person = ['MobileAppSync/GetSyncConfig', 'Authorization/GetCurrent', 'ProgramInfo', 'ProgramInfoList'];
const session = [...person, 'Features'];

const ofArea: Record<string, string[]> = {
  [FeatureRoute.Root]: [...session, 'ExternalLinks'],
  [ManageTeamsRoute.Root]: person,
  [OrgSettingsRoute.root]: session,
  [TeamSettingsRoute.Root]: session,
};

const ofPage: Record<string, (...rest: string[]) => string[]> = {
  [FeatureRoute.Chat]: (section, id) => [
    ...(section === ChatRoute.Chats && Number(id) ? [lastMessages(Number(id))] : []),
    'Chat/GetChatConversations?onlyLocal=false',
    'Chat/GetContacts',
  ],
  [FeatureRoute.Calendar]: calendarRequests,
  [FeatureRoute.Library]: libraryRequests,
  [FeatureRoute.PositionsBoard]: boardRequests,
  [FeatureRoute.Quiz]: quizRequests,
  [FeatureRoute.Roster]: rosterRequests,
};

/** What the page at an address asks the server for first. */
export function firstRequests(hash: string) {
  if (isSignIn(hash)) return ['AppConfiguration'];
  const [area, page = '', ...rest] = hash.slice('#/'.length).split(/[/?;]/);
  const ofOpenPage = area === FeatureRoute.Root && ofPage[page]?.(...rest);
  return [...(ofArea[area] ?? []), ...(ofOpenPage || [])];
}

function lastMessages(chatId: number) {
  const maxVisibleMessages = calculateMaxVisibleMessages();
  return withQuery('Chat/GetLastMessages', { chatId, maxVisibleMessages, onlyLocal: false, considerUnread: true });
}
