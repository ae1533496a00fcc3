import { type MetricKey, type OfflineDatabase, type RecordStore, putRecords } from './offline-database';
import { readMessagePage } from './read-message-page';
import { replaceStoredUser } from './stored-person';

interface OfflineRequest {
  /** The id at the end of the path. */
  id: number;
  query: URLSearchParams;
  body: any;
}

/** Stores the replies to one kind of request, and answers this request while the server can't be reached. */
export interface ReplyCache {
  write?(database: OfflineDatabase, reply: any): Promise<unknown>;
  read?(database: OfflineDatabase, request: OfflineRequest): unknown;
}

/**
 * The caches for the requests whose path begins with the same segment, such as "Chat". Each key is a method with the
 * rest of the path, for example "PUT /SetProgram/:id", where `:id` stands for a number.
 */
export type ReplyCaches = Record<string, ReplyCache | undefined>;

const currentUser: ReplyCache = {
  write: replaceStoredUser,
  read: database => database.get('_metrics', 'CurrentUser'),
};

/** Offline, the user can only open the team whose data is stored. */
const currentTeam: ReplyCache = {
  write: replaceStoredUser,
  async read(database, { id }) {
    const person = await database.get('_metrics', 'CurrentUser');
    return person?.currentProgramId === id ? person : null;
  },
};

const createSingleValueCache = (key: MetricKey): ReplyCache => ({
  write: (database, reply) => database.put('_metrics', reply, key),
  read: database => database.get('_metrics', key),
});

const createRecordListCache = (store: RecordStore): ReplyCache => ({
  write: (database, reply) => putRecords(database, store, reply),
  read: database => database.getAll(store),
});

/**
 * Creates a cache for requests that load a part of a conversation. `names` are the query parameters with the index
 * numbers before and after this part.
 */
const createMessagePageCache = (names: { after?: string; before?: string; isNewestFirst?: boolean }): ReplyCache => ({
  ...createRecordListCache('messages'),
  read: (database, { query }) =>
    readMessagePage(database, Number(query.get('chatId')), {
      after: names.after ? Number(query.get(names.after)) : -Infinity,
      before: names.before ? Number(query.get(names.before)) : Infinity,
      limit: Number(query.get('maxVisibleMessages') ?? Infinity),
      isNewestFirst: !!names.isNewestFirst,
    }),
});

const messagesByIds: ReplyCache = {
  ...createRecordListCache('messages'),
  read(database, { body: { ids } }) {
    const { store } = database.transaction('messages');
    return Promise.all(ids.map((id: number) => store.get(id)));
  },
};

/**
 * The caches of all replies that are stored for offline use. The keys are the first segments of the requests' paths.
 */
export const replyCaches: Record<string, ReplyCaches> = {
  Authorization: {
    'GET /GetCurrent': currentUser,
    'POST /Login': { write: replaceStoredUser },
    'POST /LoginForResetPassword': { write: replaceStoredUser },
    'PUT /SetProgram/:id': currentTeam,
  },
  Chat: {
    'GET /GetUnreadCount': createSingleValueCache('UnreadCount'),
    'GET /GetContacts': createRecordListCache('contacts'),
    'GET /GetGroups': createRecordListCache('groups'),
    'GET /GetAllGroups': createRecordListCache('groups'),
    'GET /GetChatConversations': createRecordListCache('chats'),
    'POST /GetMessagesByIds': messagesByIds,
    'GET /GetLastMessages': createMessagePageCache({ isNewestFirst: true }),
    'GET /GetMessagesBefore': createMessagePageCache({ before: 'indexNumber', isNewestFirst: true }),
    'GET /GetMessagesAfter': createMessagePageCache({ after: 'indexNumber' }),
    'GET /GetMessagesForPeriod': createMessagePageCache({ after: 'fromIndex', before: 'toIndex' }),
  },
  DashboardPost: { 'POST /Search': createRecordListCache('coachComments') },
  Features: {
    'GET /': createSingleValueCache('Features'),
    'GET /GetUpdatedFeatures': { read: () => ({ features: [] }) },
  },
  ProgramInfo: { 'GET /': createSingleValueCache('ProgramInfo') },
  ProgramInfoList: { 'GET /': createRecordListCache('programInfoLists') },
  RoleProgramList: { 'GET /GetList': createSingleValueCache('RoleProgramList') },
  UserProfile: { 'GET /': createSingleValueCache('UserProfile') },
};
