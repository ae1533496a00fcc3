import { conversationById } from '../../data/chat/conversations';
import { placeOf } from '../../data/chat/messages';
import type { Person } from '../../data/people';
import type { World } from '../../data/world';
import { allow, found } from '../../refusal';

export function conversationFor(world: World, person: Person, id: number) {
  const conversation = found(conversationById(world, id), 'This conversation no longer exists.');
  allow(conversation.personIds.includes(person.id), 'You are not a member of this conversation.');
  return conversation;
}

/** Nothing when there is no such message for this person. */
export function findMessage(world: World, personId: number, id: number) {
  const { conversationId, indexNumber } = placeOf(id);
  const conversation = conversationById(world, conversationId);
  const message = conversation?.personIds.includes(personId) && conversation.messages[indexNumber - 1];
  return conversation && message ? { conversation, message } : undefined;
}

export function messageFor(world: World, person: Person, id: number) {
  const { conversationId, indexNumber } = placeOf(id);
  const conversation = conversationFor(world, person, conversationId);
  const message = conversation.messages[indexNumber - 1];
  return { conversation, message: found(message?.isDeleted ? null : message, 'This message no longer exists.') };
}

export function ownMessageFor(world: World, person: Person, id: number) {
  const place = messageFor(world, person, id);
  allow(place.message.senderId === person.id, 'This is somebody else’s message.');
  return place;
}
