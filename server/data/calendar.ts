import { CalendarEventType } from '../../src/core/enums/calendar';
import { FeatureKind } from '../../src/core/enums/features';
import type { CalendarEventItem } from '../../src/core/models/calendar-event-item';
import type { Wire } from '../wire';
import type { Talk } from './chat/talk';
import { dayAt } from './time';

export type CalendarEvent = Wire<CalendarEventItem> & { id: number; startTime: number; endTime: number };

const teamTalk = { id: 521, name: 'Team talk' };

export function dailyFrom(startTime: number) {
  const start = new Date(startTime * 1000).toISOString().replace(/[-:]|\.\d+/g, '');
  return `DTSTART:${start}\nRRULE:FREQ=DAILY;INTERVAL=1`;
}

export const createEvents = (): CalendarEvent[] => [
  {
    ...teamTalk,
    personId: 101,
    type: CalendarEventType.Private,
    startTime: dayAt(28, '19:00'),
    endTime: dayAt(28, '19:30'),
    isAllDay: false,
    recurrenceRule: dailyFrom(dayAt(28, '19:00')),
    isEnabledChat: true,
    isEnabledVideoCalls: true,
  },
];

export const teamTalkConversation = (): Talk => ({
  id: 400,
  title: teamTalk.name,
  feature: [FeatureKind.Calendar, teamTalk.id],
  personIds: [101, 102, 104],
  said: [[dayAt(28, '18:30'), 101, 'Every evening at seven, for whoever has something to say.']],
});
