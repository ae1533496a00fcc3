import { randomUUID } from 'node:crypto';
import { MeetingVideoCallStatus, MessageType } from '../../../src/core/enums/chat';
import { AvailabilityStatus } from '../../../src/core/enums/people';
import { createCall, presentIn, type Call } from '../../data/calls';
import type { Conversation } from '../../data/chat/conversations';
import type { NewMessage } from '../../data/chat/messages';
import { fullNameOf, type Person } from '../../data/people';
import { now } from '../../data/time';
import { contactIdsOf, personById } from '../../data/world';
import type { Service } from '../../service';
import { announce, postMessage } from '../chat/changes';

const waitForTheFirst = 40_000;

/** The running call of a conversation, with all that its changes set off. */
export class Room {
  private constructor(
    private readonly service: Service,
    private readonly conversation: Conversation,
    readonly call: Call,
  ) {}

  static of(service: Service, conversation?: Conversation) {
    return conversation?.call && new Room(service, conversation, conversation.call);
  }

  static open(service: Service, conversation: Conversation, starter: Person) {
    const room = new Room(service, conversation, (conversation.call = createCall(starter.id)));
    const line = { senderId: starter.id, messageType: MessageType.VideoCallStarted, body: fullNameOf(starter) };
    postMessage(service, conversation, line);
    setTimeout(() => room.call.hasBegun || room.end(), waitForTheFirst).unref();
    return room;
  }

  get isOpen() {
    return this.conversation.call === this.call && this.service.world.conversations.includes(this.conversation);
  }

  /** Answers with the token that lets the person in. */
  expect(personId: number) {
    const token = randomUUID();
    this.call.tokens.set(token, personId);
    if (!this.call.guests.has(personId)) this.call.guests.set(personId, { frames: 0 });
    return token;
  }

  /** A report that comes after its sender has left again brings nobody back. */
  join(personId: number) {
    const { call } = this;
    const guest = call.guests.get(personId);
    if (!guest) return;
    const person = personById(this.service.world, personId)!;
    guest.statusBefore ??= this.guestElsewhere(personId)?.statusBefore ?? person.availabilityStatus;
    if (person.availabilityStatus !== AvailabilityStatus.DoNotDisturb) this.setStatus(person, AvailabilityStatus.Busy);
    call.hasBegun = true;
    if (presentIn(call).length > 1) call.togetherSince ??= now();
    this.service.hub.send([personId], 'JoinedToVideoCall', [this.conversation.id]);
    this.answer(personId, MeetingVideoCallStatus.Join);
  }

  decline(personId: number) {
    const { rungIds, answers, togetherSince } = this.call;
    this.service.hub.send([personId], 'DeclinedVideoCall', [this.conversation.id]);
    this.answer(personId, MeetingVideoCallStatus.Dismiss);
    const haveAllDeclined = [...rungIds].every(id => answers[id]?.status === MeetingVideoCallStatus.Dismiss);
    if (rungIds.has(personId) && haveAllDeclined && !togetherSince) {
      this.end({ senderId: personId, messageType: MessageType.VideoCallDeclined, body: '' });
    }
  }

  /** Who still has the meeting open in a window stays. */
  leave(personId: number) {
    const { call } = this;
    if (!this.isOpen || call.guests.get(personId)?.frames !== 0) return;
    this.release(personId);
    const remaining = call.hasBegun ? presentIn(call).length : call.guests.size;
    if (remaining) announce(this.service, this.conversation);
    else this.end();
  }

  private end(line = this.lastLine()) {
    if (!this.isOpen) return;
    for (const personId of [...this.call.guests.keys()]) this.release(personId);
    delete this.conversation.call;
    postMessage(this.service, this.conversation, line);
  }

  private lastLine(): NewMessage {
    const { starterId: senderId, togetherSince } = this.call;
    return togetherSince
      ? { senderId, messageType: MessageType.VideoCallDuration, body: String(Math.max(1, now() - togetherSince)) }
      : { senderId, messageType: MessageType.VideoCallNoAnswer, body: '' };
  }

  private answer(personId: number, status: MeetingVideoCallStatus) {
    this.call.answers[personId] = { status, time: now() };
    announce(this.service, this.conversation);
  }

  private release(personId: number) {
    const { statusBefore } = this.call.guests.get(personId)!;
    this.call.guests.delete(personId);
    if (statusBefore === undefined || this.guestElsewhere(personId)) return;
    this.setStatus(personById(this.service.world, personId)!, statusBefore);
  }

  /** Who changes calls may be in the next one a moment before they are out of the last. */
  private guestElsewhere(personId: number) {
    return this.service.world.conversations
      .map(({ call }) => call?.guests.get(personId))
      .find(guest => guest?.statusBefore !== undefined);
  }

  private setStatus(person: Person, availabilityStatus: AvailabilityStatus) {
    const { world, hub } = this.service;
    person.availabilityStatus = availabilityStatus;
    const news = { personId: person.id, availabilityStatus };
    hub.send(contactIdsOf(world, person.id), 'UpdateAvailabilityStatusByCall', news);
  }
}
