import { ConversationType } from '../../../src/core/enums/chat';
import { FeatureKind } from '../../../src/core/enums/features';
import { boardFor } from '../../data/boards/access';
import { memberIdsOn } from '../../data/boards/boards';
import { talkingIdsOf } from '../../data/calendar/events';
import {
  addConversation,
  chatGroupsOf,
  conversationsOf,
  toConversation,
  type Conversation,
  type NewConversation,
} from '../../data/chat/conversations';
import type { Person } from '../../data/people';
import { now } from '../../data/time';
import { memberIdsOf, teamsOf } from '../../data/world';
import { oneOf, optional, read, record, text, whole } from '../../input';
import { allow, found, refuse } from '../../refusal';
import type { Area } from '../../service';
import { eventFor } from '../calendar/access';
import { admit, announce } from './changes';
import { membersFrom } from './members';

type Details = Omit<NewConversation, 'creatorId' | 'programId'> & { programId?: number };

/** A conversation that exists already is not made again: the person is led to it. */
export const creation: Area = (api, service) => {
  const { world, hub } = service;

  function create(person: Person, details: Details) {
    const programId = details.programId ?? teamOf(person, details.personIds);
    const conversation = addConversation(world, { ...details, programId, creatorId: person.id });
    const others = conversation.personIds.filter(id => id !== person.id);
    announce(service, conversation, others);
    return conversation;
  }

  /** The open team if they are all in it, else another that they share. */
  function teamOf(person: Person, personIds: number[]) {
    const teamIds = teamsOf(world, person.id).map(({ id }) => id);
    const shared = teamIds.filter(teamId => personIds.every(id => memberIdsOf(world, teamId).includes(id)));
    const choice = shared.length ? shared : teamIds;
    return found(choice.find(id => id === person.currentProgramId) ?? choice[0], 'You are in no team.');
  }

  /** A group's own is for the group, an event's and a board's for its people; that of anything else for the whole team. */
  function peopleOf(person: Person, feature: FeatureKind, id: number) {
    if (feature === FeatureKind.Calendar) {
      const event = eventFor(world, person, id);
      const { title: name, programId, groupIds } = event;
      const personIds = talkingIdsOf(world, event);
      allow(personIds.includes(person.id), 'This chat is for the event’s people.');
      return { name, programId, personIds, groupIds };
    }
    if (feature === FeatureKind.PositionsBoard) {
      const board = boardFor(world, person, id);
      const { name, programId } = board;
      return { name, programId, personIds: [...new Set([person.id, ...memberIdsOn(world, board)])], groupIds: [] };
    }
    const groupId = feature === FeatureKind.Group ? id : (person.currentProgramId ?? 0) * 1000;
    const { name, programId } = found(
      chatGroupsOf(world, person.id).find(({ id }) => id === groupId),
      'This group no longer exists.',
    );
    return { name, programId, ...membersFrom(world, person, { groupIds: [groupId] }) };
  }

  /** The client knows its conversation by the uuid with which it asked. */
  function lead(person: Person, conversation: Conversation, realmId: string) {
    conversation.hiddenBy.delete(person.id);
    conversation.updateTime = now();
    hub.send([person.id], 'UpdateConversation', { ...toConversation(conversation, person.id), realmId });
  }

  api.post('/Conversation/CreatePrivateChat', ({ person, body }) => {
    const { recipientId, uuid } = read(body, { recipientId: whole, uuid: text });
    if (recipientId === person.id) refuse(400, 'Choose somebody to talk to.');
    const { personIds } = membersFrom(world, person, { personIds: [recipientId] });
    const type = ConversationType.Private;
    const former = conversationsOf(world, person.id).find(
      other => other.type === type && other.personIds.includes(recipientId),
    );
    // The other one sees it with its first message.
    lead(person, former ?? create(person, { type, personIds, hiddenBy: new Set([recipientId]) }), uuid);
  });

  api.post('/Conversation/CreatePublicChat', ({ person, body }) => {
    const { assignee, uuid } = read(body, { assignee: record, uuid: text });
    const members = membersFrom(world, person, assignee);
    if (members.personIds.length < 2 && !members.groupIds.length) refuse(400, 'Choose somebody to talk to.');
    const former = conversationsOf(world, person.id).find(other => other.uuid === uuid);
    lead(person, former ?? create(person, { type: ConversationType.Public, uuid, ...members }), uuid);
  });

  api.post('/Conversation/CreateFeatureChat', ({ person, body }) => {
    const { chat, uuid } = read(body, { chat: record, uuid: text });
    const { id, feature, title } = read(chat, { id: whole, feature: oneOf(FeatureKind), title: optional(text) });
    const { name, ...people } = peopleOf(person, feature, id);
    const former = world.conversations.find(
      other => other.featureType === feature && other.featureId === id && other.programId === people.programId,
    );
    if (former && !former.personIds.includes(person.id)) {
      admit(service, former, [person.id]);
      announce(service, former);
    }
    const details = {
      ...people,
      type: ConversationType.Feature,
      title: title || name,
      featureType: feature,
      featureId: id,
    };
    lead(person, former ?? create(person, details), uuid);
  });
};
