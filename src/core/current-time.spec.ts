import { currentTime } from './current-time';
import { PassedEventPipe } from './pipes/passed-event.pipe';

const today = (time: string) => new Date(`2026-03-02T${time}`).getTime();

beforeEach(() => {
  currentTime();
  vi.useFakeTimers({ now: today('17:59:20.400') });
  document.dispatchEvent(new Event('visibilitychange'));
});

afterEach(() => vi.useRealTimers());

it('the clock is updated at every full minute', () => {
  vi.advanceTimersByTime(39_599);
  expect(currentTime()).toBe(today('17:59:20.400'));
  vi.advanceTimersByTime(1);
  expect(currentTime()).toBe(today('18:00'));
  vi.advanceTimersByTime(10_000);
  document.dispatchEvent(new Event('visibilitychange'));
  vi.advanceTimersByTime(50_000);
  expect(currentTime()).toBe(today('18:01'));
});

it('an event counts as passed from the minute in which it ends', () => {
  const passed = () => new PassedEventPipe().transform(today('18:00') / 1000);
  expect(passed()).toBe(false);
  vi.advanceTimersToNextTimer();
  expect(passed()).toBe(true);
});
