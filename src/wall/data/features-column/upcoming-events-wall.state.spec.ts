import { onTestFinished } from 'vitest';
import { UpcomingEventsWallSelectors } from './upcoming-events-wall.selectors';
import { UpcomingEventsWallState } from './upcoming-events-wall.state';
import { InitialLoadUpcomingEvents, UpcomingEventExpired } from '../upcoming-events-wall.actions';
import { CalendarType } from '~/core/enums/calendar';
import { Calendar } from '~/core/models/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';
import { CalendarEventItem } from '~/core/models/calendar-event-item';
import * as HubActions from '~/hub/hub.actions';
import { setUpSignedIn } from '~/testing/signed-in';

const kinds = ['Inner', 'Google', 'Outlook'] as const;
type Kind = (typeof kinds)[number];

const hour = 3600;
const inHours = (hours: number) => Math.floor(Date.now() / 1000) + hours * hour;
const event = (name: string, hours: number, fields: Partial<CalendarEventItem> = {}) =>
  new CalendarEventItem({ name, startTime: inHours(hours), ...fields });

function setUp(lists: Partial<Record<Kind, CalendarEventItem[]>> = {}) {
  const session = setUpSignedIn([UpcomingEventsWallState]);
  const { store, http, answer } = session;
  const path = (kind: Kind) => `CalendarUpcomingEvent/GetUpcoming${kind}Events`;
  const reply = (kind: Kind, upcomingEvents: CalendarEventItem[] = [], programId = 1) =>
    answer(path(kind), { programId, upcomingEvents });
  const visit = () => store.dispatch(new InitialLoadUpcomingEvents());
  visit();
  for (const kind of kinds) reply(kind, lists[kind]);
  return {
    ...session,
    visit,
    reply,
    refuse: (kind: Kind) => answer(path(kind), null, 500),
    asked: () => kinds.filter(kind => http.match(`/api/${path(kind)}`).length),
    shown: () => store.selectSnapshot(UpcomingEventsWallSelectors.upcomingEvents).map(({ name }) => name),
    status: () => store.selectSnapshot(UpcomingEventsWallSelectors.status),
  };
}

it('shows the next four of all calendars', () => {
  const { shown } = setUp({
    Inner: [event('b', 2), event('d', 4), event('f', 6)],
    Google: [event('a', 1), event('e', 5)],
    Outlook: [event('c', 3)],
  });
  expect(shown()).toEqual(['a', 'b', 'c', 'd']);
});

it('says that a list has failed, keeps the others, and asks again at the next visit', () => {
  const { store, visit, reply, refuse, asked, shown, status } = setUp({ Inner: [event('Training', 1)] });
  store.dispatch(new HubActions.HubDeleteCalendars([3]));
  refuse('Google');
  reply('Outlook');
  expect([status(), shown()]).toEqual(['failed', ['Training']]);
  visit();
  expect(status()).toBe('loading');
  expect(asked()).toEqual([...kinds]);
});

it('leaves a started event out, though the server still counts it as upcoming', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const events = [event('Camp', 1, { id: 5 }), event('Match', 5, { id: 6 })];
  const { store, reply, asked, shown } = setUp({ Inner: events });
  vi.setSystemTime(Date.now() + hour * 1000);
  store.dispatch(new UpcomingEventExpired(events[0]));
  reply('Inner', events);
  expect(shown()).toEqual(['Match']);
  expect(asked()).toEqual([]);
});

it('drops a reply for a team that is no longer open', () => {
  const { workIn, visit, reply, shown } = setUp({ Google: [event('Old', 1)] });
  workIn(2);
  expect(shown()).toEqual([]);
  visit();
  reply('Google', [event('Old', 1)], 1);
  reply('Google', [event('New', 1)], 2);
  expect(shown()).toEqual(['New']);
});

const { HubUpdateOccurrenceKeyEventSync, HubUpdateOccurrencesFromCurrentKeyEventSync } = HubActions;
const moved = new CalendarEvent({ id: 71, recurrenceEventId: 5, startTime: inHours(900) });

it.each<[string, object, Kind[]]>([
  ['a date of a key event was moved', new HubUpdateOccurrenceKeyEventSync(moved), ['Inner']],
  ['key events from a date on were moved', new HubUpdateOccurrencesFromCurrentKeyEventSync([moved]), ['Inner']],
  ['a series was deleted', new HubActions.HubDeleteKeyEventSync(5), ['Inner']],
  ['another event was deleted', new HubActions.HubDeleteCalendarEventSync(9), []],
  [
    'an imported event was deleted',
    new HubActions.HubDeleteGoogleEventSync([new CalendarEvent({ remoteId: 'g' })]),
    ['Google'],
  ],
  ['a calendar was imported anew', new HubActions.HubCalendarsBroadcastSync([], ''), ['Google', 'Outlook']],
])('asks only for the list that may be another one when %s', (_, action, lists) => {
  const { store, asked } = setUp({
    Inner: [event('Match', 1, { id: 5 }), ...[2, 3, 4].map(id => event('Training', id, { id }))],
    Google: [event('Dentist', 1, { remoteId: 'g' })],
  });
  store.dispatch(action);
  expect(asked()).toEqual(lists);
});

it.each([
  ['the person’s own calendar', 1, true, ['Run'], []],
  ['somebody else’s calendar', 2, true, ['Dentist', 'Run'], ['Google']],
  ['a calendar that shows', 1, false, ['Dentist', 'Run'], ['Google']],
])('takes events away without a request only when %s is hidden (%#)', (_, personId, isHidden, names, lists) => {
  const calendarType = CalendarType.Google;
  const { store, asked, shown } = setUp({
    Google: [event('Dentist', 1, { calendarId: 8 }), event('Run', 2, { calendarId: 9 })],
  });
  store.dispatch(new HubActions.HubUpdateCalendar(new Calendar({ id: 8, calendarType, personId, isHidden })));
  expect(shown()).toEqual(names);
  expect(asked()).toEqual(lists);
});
