import type { ActiveMeeting, MeetingTimes } from '../active-meeting';
import { MeetingVideoCallStatus } from '~/core/enums/chat';

/** Seconds before its start from which a meeting counts as on. */
const leadTime = 900;

export function isMeetingOn({ startTime, endTime }: MeetingTimes, now: number) {
  return startTime - leadTime < now && now < endTime;
}

/** A dismissal from before this occurrence was meant for an earlier one. */
export function awaitsAnswer({ videoCallStatus, videoCallStatusUpdateTime, startTime }: ActiveMeeting) {
  if (videoCallStatus === MeetingVideoCallStatus.Dismiss)
    return (videoCallStatusUpdateTime ?? 0) < startTime - leadTime;
  return videoCallStatus !== MeetingVideoCallStatus.Join;
}
