import { findIndexInArrowDirection } from './find-index-in-arrow-direction';

// The positions of events in two weeks of a month.
const events = { mon1: [0, 0], mon2: [0, 26], tue1: [100, 0], wed1: [200, 1], nextMon: [0, 130], nextTue: [100, 130] };
const names = Object.keys(events);
const positions = Object.values(events).map(([left, top]) => ({ left, top }));

it.each([
  ['down to the next event of the day', 'mon1', 'ArrowDown', 'mon2'],
  ['down from the last event of a day', 'mon2', 'ArrowDown', 'nextMon'],
  ['right', 'mon1', 'ArrowRight', 'tue1'],
  ['right to an event that is slightly lower', 'tue1', 'ArrowRight', 'wed1'],
  ['down from a day with one event', 'tue1', 'ArrowDown', 'nextTue'],
  ['up', 'nextTue', 'ArrowUp', 'tue1'],
])('an arrow key moves the focus to the nearest calendar event in its direction (%s)', (_, from, key, to) => {
  const index = findIndexInArrowDirection(positions, names.indexOf(from), key);
  expect(names[index!]).toBe(to);
});

it('an arrow key doesn’t move the focus if there is no calendar event in its direction', () => {
  expect(findIndexInArrowDirection(positions, names.indexOf('mon1'), 'ArrowLeft')).toBeUndefined();
});

it('only arrow keys move the focus from one calendar event to another', () => {
  expect(findIndexInArrowDirection(positions, names.indexOf('mon1'), 'Enter')).toBeUndefined();
});
