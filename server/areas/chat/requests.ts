import { MessageType, SharedLocationResponse } from '../../../src/core/enums/chat';
import { waitsFor, withoutRequest } from '../../data/chat/messages';
import type { Person } from '../../data/people';
import { oneOf, optional, read, record, text, whole } from '../../input';
import { allow, refuse } from '../../refusal';
import type { Area } from '../../service';
import { findMessage, messageFor } from './access';
import { changeMessage, postMessage } from './changes';

const { Acknowledge, Checkin, CheckinResult, ShareLocation } = MessageType;

/** Requests to confirm reading or to share a position. */
export const requests: Area = (api, service) => {
  const { world, hub } = service;

  /** Gives the request's conversation, unless the person has answered before. */
  function answer(person: Person, request: unknown, type: MessageType, response: SharedLocationResponse) {
    const { conversation, message } = messageFor(world, person, read(request, { id: whole }).id);
    if (message.messageType !== type) refuse(400, 'This request has been taken back.');
    allow(message.senderId !== person.id, 'This is your own request.');
    hub.send([person.id], 'ReadMessage', [message.id, conversation.id]);
    if (!waitsFor(message, person.id)) return undefined;
    changeMessage(service, conversation, message, { answers: { ...message.answers, [person.id]: response } });
    return conversation;
  }

  api.post('/Message/Acknowledge', ({ person, body }) => {
    answer(person, body, Acknowledge, SharedLocationResponse.Sended);
  });

  api.post('/Message/Checkin', ({ person, body }) => {
    const { requestMessage, responseMessage, sharedLocationResponse } = read(body, {
      requestMessage: record,
      responseMessage: record,
      sharedLocationResponse: oneOf(SharedLocationResponse),
    });
    const fields = { uuid: text, checkInData: optional(text), specialText: optional(text) };
    const { uuid, checkInData, specialText } = read(responseMessage, fields);
    const position = sharedLocationResponse === SharedLocationResponse.Sended && { checkInData, specialText };
    const conversation = answer(person, requestMessage, Checkin, sharedLocationResponse);
    if (!conversation) return;
    postMessage(service, conversation, { uuid, senderId: person.id, messageType: CheckinResult, ...position });
  });

  hub.on('SetMessageTypeToConversation', (personId, messageId) => {
    const place = findMessage(world, personId, Number(messageId));
    if (place?.message.senderId !== personId) return;
    if (![Acknowledge, Checkin, CheckinResult, ShareLocation].includes(place.message.messageType)) return;
    changeMessage(service, place.conversation, place.message, withoutRequest());
  });
};
