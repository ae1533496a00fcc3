import { type MetricKey, type OfflineDatabase, type RecordStore, putRecords } from './offline-database';
import { readMessagePage } from './read-message-page';
import { replaceStoredUser } from './stored-person';

interface OfflineRequest {
  /** The number at the end of the request's path, such as 7 in "/SetProgram/7". */
  id: number;
  query: URLSearchParams;
  body: any;
}

interface MessagePageParameters {
  after?: string;
  before?: string;
  isNewestFirst?: boolean;
}

/** Stores the replies to one kind of request, and answers this request while the server can't be reached. */
export interface ReplyCache {
  write?(database: OfflineDatabase, reply: any): Promise<unknown>;
  read?(database: OfflineDatabase, request: OfflineRequest): unknown;
}

/**
 * The caches for all requests below a path such as /Chat. Each key is a method with the rest of the path, for example
 * "PUT /SetProgram/:id".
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
 * Creates a cache for requests that load a range of messages. `after` and `before` are the names of the query
 * parameters that limit the range, such as 'fromIndex' and 'toIndex'.
 */
const createMessagePageCache = ({ after, before, isNewestFirst = false }: MessagePageParameters): ReplyCache => ({
  ...createRecordListCache('messages'),
  read: (database, { query }) =>
    readMessagePage(database, Number(query.get('chatId')), {
      after: after ? Number(query.get(after)) : -Infinity,
      before: before ? Number(query.get(before)) : Infinity,
      limit: Number(query.get('maxVisibleMessages') ?? Infinity),
      isNewestFirst,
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
