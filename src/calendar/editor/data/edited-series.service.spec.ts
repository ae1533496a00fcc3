import { TestBed } from '@angular/core/testing';
import { EditedSeriesService } from './edited-series.service';
import { CalendarParentState, calendarChildStates } from '../../data/calendar-parent.state';
import { CalendarEvent } from '~/core/models/calendar-event';
import { setUpSignedIn } from '~/testing/signed-in';

it.each([
  ['is fetched where it isn’t held', { id: 7, startTime: 60 }, { id: 7, startTime: 60 }],
  ['may be gone', null, null],
])('the series of a changed date %s', (_, reply, expected) => {
  const { answer } = setUpSignedIn([CalendarParentState, ...calendarChildStates]);
  const found = vi.fn();
  const date = new CalendarEvent({ id: 12, recurrenceEventId: 7 });
  TestBed.inject(EditedSeriesService).find(date).subscribe(found);
  answer('CalendarEvent/7', reply);
  expect(found.mock.lastCall).toEqual([expected && expect.objectContaining(expected)]);
});
