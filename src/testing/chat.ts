import type { EnvironmentProviders, Provider } from '@angular/core';
import { fakeHub } from './hub';
import { overlay, setUpSignedIn } from './signed-in';
import { ChatStates } from '~/chat/data/chat-states';
import { ConversationType, MessageType } from '~/core/enums/chat';
import { PlatformState } from '~/core/layout/platform.state';
import { ChatMessage } from '~/core/models/chat-message';
import { Contact } from '~/core/models/contact';
import { Conversation } from '~/core/models/conversation';
import { CurrentUser } from '~/core/models/current-user';
import { Program } from '~/core/models/program';
import { ProgramInfo } from '~/core/models/program-info';
import { FeatureState } from '~/core/session/features.state';
import { TeamsState } from '~/core/session/teams.state';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { HubConnect } from '~/hub/hub.actions';
import { HubState } from '~/hub/hub.state';
import { RealmSyncState } from '~/hub/synchronization/realm-sync.state';

export type Outcome = 'running' | 'succeeded' | 'cancelled' | 'failed';

/**
 * All the chat's slices, holding nothing yet. Person 1 is signed in and owns team 1, "Hawks"; the hub counts as
 * connected, and 40 messages fit into the list.
 */
export function setUpChat(providers: (Provider | EnvironmentProviders)[] = []) {
  const hub = fakeHub();
  const session = setUpSignedIn(
    [FeatureState, HubState, PlatformState, RealmSyncState, TeamsState, ...ChatStates],
    [hub.provider, ...providers],
  );
  const { store, http, dispatched, hold } = session;

  /** Puts fields into the chat's slices: `holdChat({ messages: { all } })`. */
  const holdChat = (fields: Record<string, object>) => hold({ chatState: overlay(store.snapshot().chatState, fields) });

  /** As after their loads; with an id, that conversation is open. */
  const holdConversations = (all: Conversation[], currentId: number | null = null) =>
    holdChat({ conversations: { all, currentId, dataLoaded: true, isLoaded: true } });

  const holdContacts = (all: Contact[]) => holdChat({ contactsState: { all, isLoaded: true } });

  const signInAs = (user: Partial<CurrentUser>, team: Partial<ProgramInfo> = { ownerId: 1 }) =>
    hold({
      authState: {
        currentUserState: { current: new CurrentUser({ id: 1, programIds: [1, 2], currentProgramId: 1, ...user }) },
        currentTeamState: { current: new ProgramInfo({ id: 1, ...team }), members: [] },
      },
    });

  const loseHub = () => hold({ hubState: { status: HubConnectionStatus.Disconnected } });

  /** Opens a fake connection, for tests that look at what is sent over it. Wants real timers. */
  const openHub = async () => {
    store.dispatch(new HubConnect());
    const connection = await vi.waitUntil(() => hub.connections.find(({ state }) => state === 'Connecting'));
    await connection.open();
    return connection;
  };

  /** Dispatches; the function that comes back tells how the action stands. */
  const start = (action: object | object[]) => {
    let outcome: Outcome = 'running';
    store.dispatch(action).subscribe({
      next: () => (outcome = 'succeeded'),
      error: () => (outcome = 'failed'),
      complete: () => (outcome = outcome === 'running' ? 'cancelled' : outcome),
    });
    return () => outcome;
  };

  /** Takes the open requests whose path below /api/ begins so. */
  const requestsTo = (path: string) => http.match(({ urlWithParams }) => urlWithParams.startsWith(`/api/${path}`));

  const dispatchedOf = <Action extends object>(type: new (...fields: any[]) => Action) =>
    dispatched.filter((action): action is Action => action instanceof type);

  signInAs({});
  hold({
    hubState: { status: HubConnectionStatus.Connected },
    teamsState: { teams: [new Program({ id: 1, name: 'Hawks' }), new Program({ id: 2, name: 'Owls' })] },
  });
  holdChat({ chatLayout: { maxVisibleMessages: 40 } });
  return {
    ...session,
    holdChat,
    holdConversations,
    holdContacts,
    signInAs,
    loseHub,
    openHub,
    start,
    requestsTo,
    dispatchedOf,
  };
}

/** A visible group conversation of the people 1 and 2 in team 1. */
export function aConversation(id: number, fields: Partial<Conversation> = {}) {
  return new Conversation({
    id,
    type: ConversationType.Public,
    personIds: [1, 2],
    programId: 1,
    isHide: false,
    unreadCount: 0,
    initialMessageIndexNumber: 0,
    lastIndexNumber: 0,
    ...fields,
  });
}

/** A plain message of person 2, in conversation 1 unless told otherwise; message 7 there has the id 100007. */
export function aMessage(indexNumber: number, fields: Partial<ChatMessage> = {}) {
  const { conversationId = 1 } = fields;
  const id = conversationId * 100_000 + indexNumber;
  const text = `Message ${indexNumber}`;
  return new ChatMessage({
    id,
    uuid: `uuid-${id}`,
    conversationId,
    indexNumber,
    senderId: 2,
    messageType: MessageType.Conversation,
    body: text,
    bodyText: text,
    createTime: 1_700_000_000 + indexNumber,
    ...fields,
  });
}

/** A member of team 1. */
export function aContact(id: number, fields: Partial<Contact> = {}) {
  return new Contact({ id, firstName: `Person ${id}`, programIds: [1], ...fields });
}
