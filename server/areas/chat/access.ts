import { AccessFlag, PermissionSection } from '../../../src/core/enums/access';
import { conversationById, isOfWall } from '../../data/chat/conversations';
import { placeOf } from '../../data/chat/messages';
import type { Person } from '../../data/people';
import { can } from '../../data/rights';
import type { World } from '../../data/world';
import { allow, found } from '../../refusal';

/** The right is looked at only for the comments of a post. */
export function conversationFor(world: World, person: Person, id: number, flag = AccessFlag.View) {
  const conversation = found(conversationById(world, id), 'This conversation no longer exists.');
  const { personIds, programId } = conversation;
  allow(personIds.includes(person.id), 'You are not a member of this conversation.');
  allow(!isOfWall(conversation) || can(world, person, programId, PermissionSection.DashboardCommentsSection, flag));
  return conversation;
}

/** Nothing when there is no such message for this person. */
export function findMessage(world: World, personId: number, id: number) {
  const { conversationId, indexNumber } = placeOf(id);
  const conversation = conversationById(world, conversationId);
  const message = conversation?.personIds.includes(personId) && conversation.messages[indexNumber - 1];
  return conversation && message ? { conversation, message } : undefined;
}

export function messageFor(world: World, person: Person, id: number, flag?: AccessFlag) {
  const { conversationId, indexNumber } = placeOf(id);
  const conversation = conversationFor(world, person, conversationId, flag);
  const message = conversation.messages[indexNumber - 1];
  return { conversation, message: found(message?.isDeleted ? null : message, 'This message no longer exists.') };
}

export function ownMessageFor(world: World, person: Person, id: number, flag?: AccessFlag) {
  const place = messageFor(world, person, id, flag);
  allow(place.message.senderId === person.id, 'This is somebody else’s message.');
  return place;
}
