import { PermissionSection } from '../../src/core/enums/access';
import type { SynchronizationData } from '../../src/core/models/synchronization-data';
import type { SyncConfig } from '../../src/hub/synchronization/sync-request';
import { conversationsOf, toConversation, toLostConversation } from '../data/chat/conversations';
import { toContact, toCurrentUser } from '../data/people';
import { can } from '../data/rights';
import { toFeatures, toProgram } from '../data/teams';
import { now } from '../data/time';
import { toPost } from '../data/wall/posts';
import { contactIdsOf, groupsOf, memberIdsOf, personById, teamsOf } from '../data/world';
import { list, optional, read, whole } from '../input';
import type { Area } from '../service';
import type { Wire } from '../wire';

const syncVersion = 1;

export const synchronization: Area = (api, { world }) => {
  api.get('/MobileAppSync/GetSyncConfig', (): Wire<SyncConfig> => ({ syncVersion, lastUpdateTime: now() }));

  /** Phones tell what they do and hear; nobody here needs it. */
  api.post('/RealmSync/:method', () => undefined);

  api.post('/MobileAppSync/Sync', ({ person, body }): Wire<SynchronizationData> => {
    const { lastMessagesUpdateTime, groupIds } = read(body, {
      lastMessagesUpdateTime: optional(whole),
      groupIds: optional(list(whole)),
    });
    const isRecent = (time = -1) => time >= (lastMessagesUpdateTime ?? 0);
    const isNew = ({ updateTime }: { updateTime: number }) => isRecent(updateTime);

    const teams = teamsOf(world, person.id);
    const contacts = contactIdsOf(world, person.id).map(id => personById(world, id)!);
    const persons = contacts.filter(isNew).map(contact => toContact(world, contact));
    const existing = teams.flatMap(({ id }) => groupsOf(world, id)).map(({ id }) => id);
    const changedIds = new Set(persons.map(({ id }) => id));
    const regrouped = teams.filter(team => isNew(team) || memberIdsOf(world, team.id).some(id => changedIds.has(id)));
    const conversations = conversationsOf(world, person.id);
    const seesWall = can(world, person, person.currentProgramId, PermissionSection.DashboardModule);
    const posts = seesWall ? world.posts.filter(({ programId }) => programId === person.currentProgramId) : [];
    const lost = world.conversations.filter(({ lostAt }) => isRecent(lostAt[person.id]));
    return {
      updateTime: now(),
      authorizedPerson: [toCurrentUser(world, person)],
      contacts: persons.map(({ id }) => ({ id })),
      persons,
      conversations: [
        ...conversations.filter(isNew).map(conversation => toConversation(conversation, person.id)),
        ...lost.map(conversation => toLostConversation(conversation, person.id)),
      ],
      updateMessageIds: conversations
        .flatMap(({ messages }) => messages.filter(({ changeTime }) => isRecent(changeTime)))
        .map(({ id }) => id),
      groups: regrouped.flatMap(({ id }) => groupsOf(world, id)),
      removeGroupIds: (groupIds ?? []).filter(id => !existing.includes(id)),
      programs: teams.filter(isNew).map(toProgram),
      removeProgramIds: [],
      programFeatures: teams.filter(isNew).map(team => toFeatures(world, person.id, team)),
      posts: posts.filter(isNew).map(post => toPost(world, post)),
    };
  });
};
