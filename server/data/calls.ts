import { randomUUID } from 'node:crypto';
import type { MeetingVideoCallStatus } from '../../src/core/enums/chat';
import type { AvailabilityStatus } from '../../src/core/enums/people';
import type { Person } from './people';
import type { World } from './world';

/** The running call of a conversation. */
export interface Call {
  room: string;
  starterId: number;
  /** Whose each token is. */
  tokens: Map<string, number>;
  /** Those who were given the room and have not left it since. */
  guests: Map<number, Guest>;
  rungIds: Set<number>;
  answers: Record<number, { status: MeetingVideoCallStatus; time: number }>;
  hasBegun: boolean;
  /** When the second person came. */
  togetherSince?: number;
}

export interface Guest {
  /** The windows in which they have the meeting open; a phone has none. */
  frames: number;
  /** Absent until they have joined. */
  statusBefore?: AvailabilityStatus;
}

export const createCall = (starterId: number): Call => ({
  room: `room-${randomUUID()}`,
  starterId,
  tokens: new Map(),
  guests: new Map(),
  rungIds: new Set(),
  answers: {},
  hasBegun: false,
});

export const presentIn = ({ guests }: Call) =>
  [...guests].flatMap(([id, { statusBefore }]) => (statusBefore === undefined ? [] : [id]));

export function isModerator(world: World, person: Person, programId: number) {
  const member = world.members.find(member => member.personId === person.id && member.programId === programId);
  return person.isAdmin || world.roles.find(({ id }) => id === member?.roleId)?.name === 'Coach';
}
