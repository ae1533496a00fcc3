import type { StateContext } from '@ngxs/store';
import type { ActiveMeeting } from './active-meeting';

export interface MeetingVideoCallStateModel {
  activeMeetings: ActiveMeeting[];
}

export type MeetingContext = StateContext<MeetingVideoCallStateModel>;
