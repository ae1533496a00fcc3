import { type MetricKey, type OfflineDatabase, type RecordStore, putRecords } from './offline-database';
import { readMessagePage } from './read-message-page';
import { keepPerson } from './stored-person';

interface OfflineRequest {
  /** The number at the end of the path. */
  id: number;
  query: URLSearchParams;
  body: any;
}

/** What is kept of the replies to a request, and what is answered in the server's place. */
export interface OfflineRule {
  write?(database: OfflineDatabase, reply: any): Promise<unknown>;
  read?(database: OfflineDatabase, request: OfflineRequest): unknown;
}

/** By method and path below the prefix; `:id` stands for a number. */
export type OfflineRules = Record<string, OfflineRule | undefined>;

const currentUser: OfflineRule = {
  write: keepPerson,
  read: database => database.get('_metrics', 'CurrentUser'),
};

/** Without the server a person can only return to the team that is stored. */
const currentTeam: OfflineRule = {
  write: keepPerson,
  async read(database, { id }) {
    const person = await database.get('_metrics', 'CurrentUser');
    return person?.currentProgramId === id ? person : null;
  },
};

const metric = (key: MetricKey): OfflineRule => ({
  write: (database, reply) => database.put('_metrics', reply, key),
  read: database => database.get('_metrics', key),
});

const records = (store: RecordStore): OfflineRule => ({
  write: (database, reply) => putRecords(database, store, reply),
  read: database => database.getAll(store),
});

/** Takes the names of the query's parameters that hold the index numbers around the page. */
const messagePage = (names: { after?: string; before?: string; isNewestFirst?: boolean }): OfflineRule => ({
  ...records('messages'),
  read: (database, { query }) =>
    readMessagePage(database, Number(query.get('chatId')), {
      after: names.after ? Number(query.get(names.after)) : -Infinity,
      before: names.before ? Number(query.get(names.before)) : Infinity,
      limit: Number(query.get('maxVisibleMessages') ?? Infinity),
      isNewestFirst: !!names.isNewestFirst,
    }),
});

const messagesByIds: OfflineRule = {
  ...records('messages'),
  read(database, { body: { ids } }) {
    const { store } = database.transaction('messages');
    return Promise.all(ids.map((id: number) => store.get(id)));
  },
};

/** By the first part of the path. */
export const offlineRules: Record<string, OfflineRules> = {
  Authorization: {
    'GET /GetCurrent': currentUser,
    'POST /Login': { write: keepPerson },
    'POST /LoginForResetPassword': { write: keepPerson },
    'PUT /SetProgram/:id': currentTeam,
  },
  Chat: {
    'GET /GetUnreadCount': metric('UnreadCount'),
    'GET /GetContacts': records('contacts'),
    'GET /GetGroups': records('groups'),
    'GET /GetAllGroups': records('groups'),
    'GET /GetChatConversations': records('chats'),
    'POST /GetMessagesByIds': messagesByIds,
    'GET /GetLastMessages': messagePage({ isNewestFirst: true }),
    'GET /GetMessagesBefore': messagePage({ before: 'indexNumber', isNewestFirst: true }),
    'GET /GetMessagesAfter': messagePage({ after: 'indexNumber' }),
    'GET /GetMessagesForPeriod': messagePage({ after: 'fromIndex', before: 'toIndex' }),
  },
  DashboardPost: { 'POST /Search': records('coachComments') },
  Features: {
    'GET /': metric('Features'),
    'GET /GetUpdatedFeatures': { read: () => ({ features: [] }) },
  },
  ProgramInfo: { 'GET /': metric('ProgramInfo') },
  ProgramInfoList: { 'GET /': records('programInfoLists') },
  RoleProgramList: { 'GET /GetList': metric('RoleProgramList') },
  UserProfile: { 'GET /': metric('UserProfile') },
};
