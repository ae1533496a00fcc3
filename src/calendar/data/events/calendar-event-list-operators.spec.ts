import { CalendarEventListOperators } from './calendar-event-list-operators';
import { getNewAlreadyLoadedModel, isEventsAlreadyLoaded } from './loaded-date-range';
import { EventOverrideStatus } from '~/core/enums/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';
import { CalendarEventItem } from '~/core/models/calendar-event-item';

const row = (fields: Partial<CalendarEventItem>) => new CalendarEventItem({ id: 0, startTime: 1, ...fields });
const names = (rows: readonly CalendarEventItem[]) => rows.map(({ name }) => name);

afterEach(() => void vi.unstubAllEnvs());

it('merges by start and identity; rows without ids are never the same', () => {
  const held = [row({ id: 1, name: 'a' }), row({ remoteId: 'x', name: 'b' }), row({ name: 'c' })];
  const merge = CalendarEventListOperators.mergeByStartAndIdentity([
    row({ id: 1, name: 'A' }),
    row({ remoteId: 'x', name: 'B' }),
    row({ id: 1, startTime: 2, name: 'later' }),
    row({ name: 'd' }),
  ]);
  expect(names(merge(held))).toEqual(['A', 'B', 'c', 'later', 'd']);
  expect(merge(merge(held)).length).toBe(6);
});

it('puts a saved event in its row’s place, whatever its start', () => {
  const held = [row({ id: 1, name: 'a' }), row({ id: 2, name: 'b' })];
  const saved = [new CalendarEvent({ id: 1, title: 'A', startTime: 9 }), new CalendarEvent({ id: 3, title: 'c' })];
  expect(names(CalendarEventListOperators.upsertById(saved)(held))).toEqual(['A', 'b', 'c']);
});

it('finds the date that a row removes by the series’ day, which may be among the held rows', () => {
  vi.stubEnv('TZ', 'America/New_York');
  const midnight = Date.UTC(2026, 6, 6) / 1000;
  const series = row({ id: 1, isAllDay: true });
  const edit = { recurrenceEventId: 1, originalStartTime: midnight, startTime: midnight + 36_000 };
  const [item] = CalendarEventListOperators.fromServerRows(
    [row({ ...edit, id: 2, eventOverrideStatus: EventOverrideStatus.Edit })],
    [series],
  );
  expect(item).toMatchObject({ startTime: edit.startTime, originalStartTime: midnight + 4 * 3600 });
});

it('joins the loaded periods that touch', () => {
  const range = (startTime: number, endTime: number) => ({ startTime, endTime });
  const held = [range(1000, 2000), range(3000, 4000)];
  expect(getNewAlreadyLoadedModel(range(2000, 3000), held)).toEqual([range(1000, 4000)]);
  expect(getNewAlreadyLoadedModel(range(2001, 2999), held)).toEqual([...held, range(2001, 2999)]);
  expect(isEventsAlreadyLoaded(range(1500, 1800), held)).toBe(true);
  expect(isEventsAlreadyLoaded(range(1500, 3500), held)).toBe(false);
  expect(isEventsAlreadyLoaded(range(1, 2), null)).toBe(false);
});
