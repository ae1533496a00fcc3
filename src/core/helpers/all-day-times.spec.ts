import { reinterpretUtcAsLocal, getUtcMidnightOfLocalDate, reinterpretLocalAsUtc } from './all-day-times';

const utc = (time: string) => Date.parse(`${time}Z`) / 1000;
const zones = ['Australia/Sydney', 'Asia/Jerusalem', 'Europe/Berlin', 'America/New_York', 'Africa/Cairo', 'UTC'];

afterEach(() => void vi.unstubAllEnvs());

it.each(zones)('an all-day event keeps its date when its times are converted between UTC and local time (%s)', zone => {
  vi.stubEnv('TZ', zone);
  const days = Array.from({ length: 365 }, (_, day) => utc('2026-01-01T00:00') + day * 86_400);
  const isKept = (start: number) => {
    const end = start + 86_399;
    const [localStart, localEnd] = [reinterpretUtcAsLocal(start), reinterpretUtcAsLocal(end)];
    const date = new Date(start * 1000).toISOString().slice(8, 10);
    return (
      [localStart, localEnd].every(moment => new Date(moment * 1000).getDate() === Number(date)) &&
      getUtcMidnightOfLocalDate(localStart) === start &&
      reinterpretLocalAsUtc(localEnd) === end
    );
  };
  expect(days.filter(day => !isKept(day)).map(day => new Date(day * 1000).toISOString())).toEqual([]);
});
