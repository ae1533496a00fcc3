import { parseOccurrenceFromUrl } from './parse-occurrence-from-url';

it.each([
  ['with a slash at the start', '/zel/calendar/12/selectedEvent/1782900000/2'],
  ['without a slash at the start', 'zel/calendar/12/selectedEvent/1782900000/2'],
])('the id and the start time of an event are read from the URL of a link (%s)', (_, url) => {
  expect(parseOccurrenceFromUrl(url)).toEqual({ id: 12, startTime: 1_782_900_000 });
});

it.each([
  ['link to a kind of calendar', '/zel/calendar/calendarType/2', null],
  ['plain URL of the page', '/zel/calendar', undefined],
])('no event is read from the URL of a link that only opens a calendar (%s)', (_, url, expected) => {
  expect(parseOccurrenceFromUrl(url)).toBe(expected);
});
