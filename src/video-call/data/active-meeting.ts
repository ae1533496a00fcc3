import type { Conversation } from '~/core/models/conversation';

/** Start and end of a meeting, in Unix seconds. */
export interface MeetingTimes {
  startTime: number;
  endTime: number;
}

/** An event's conversation in which a call is running, with the start and end of today's occurrence of the event. */
export type ActiveMeeting = Conversation & MeetingTimes;
