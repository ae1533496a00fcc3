import { DurationFormatPipe } from './duration-format.pipe';

type Arguments = Parameters<DurationFormatPipe['transform']>;

it.each<[...Arguments, string | number]>([
  [3_723_000, 'ms', 'hhmmss', '01h 02m 03s'],
  [3_723_999, 'ms', 'hhmmss', '01h 02m 03s'],
  [360_000, 's', 'hhmmss', '100h 00m 00s'],
  [75, 's', 'hhmmssShort', '01m 15s'],
  [3600, 's', 'hhmmssShort', '01h '],
  [0, 's', 'hhmmssShort', ''],
  [90_061, 's', 'ddhhmmss', '01d, 01h 01m 01s'],
  [176_709_000, 'ms', 'ddhhmmssLong', '02 days, 01 hours, 05 minutes, 09 seconds'],
  [5, 'min' as 's', 'hhmmss', 5],
  [5, 's', 'mmss' as 'hhmmss', 5],
])(
  'a duration is written as days, hours, minutes and seconds (%d %s in the format %s)',
  (value, unit, format, text) => {
    expect(new DurationFormatPipe().transform(value, unit, format)).toBe(text);
  },
);
