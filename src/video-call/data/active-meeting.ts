import type { Conversation } from '~/core/models/conversation';

/** Unix seconds. */
export interface MeetingTimes {
  startTime: number;
  endTime: number;
}

/** An event's conversation in which a call is running, with the times of today's occurrence. */
export type ActiveMeeting = Conversation & MeetingTimes;
