import { Pipe, type PipeTransform } from '@angular/core';
import { valueAt } from './value-at';
import { DatePatternConstants } from '~/core/enums/dates';
import { compareNames } from '~/core/helpers/compare-names';
import dayjs from '~/core/helpers/dayjs';

/** Sorts a copy by dotted paths with an optional sign ("-createTime"); a sign alone compares the items themselves. */
@Pipe({ name: 'orderBy' })
export class OrderByPipe implements PipeTransform {
  transform<T>(list: T[], order: string | string[] = '+'): T[] {
    if (!Array.isArray(list)) return list;
    const keys = [order].flat().map(readKey);
    return [...list].sort((a, b) => {
      for (const { path, direction } of keys) {
        const difference = path ? compare(valueAt(a, path), valueAt(b, path)) : compareExactly(String(a), String(b));
        if (difference) return difference * direction;
      }
      return 0;
    });
  }
}

function readKey(key: string) {
  return { path: key.replace(/^[+-]/, ''), direction: key.startsWith('-') ? -1 : 1 };
}

function compare(a: unknown, b: unknown) {
  if (a === undefined || b === undefined) return Number(a === undefined) - Number(b === undefined);
  if (a instanceof Date && b instanceof Date) return a.getTime() - b.getTime();
  if (dayjs.isDayjs(a) && dayjs.isDayjs(b)) return b.valueOf() - a.valueOf();
  if (typeof a === 'boolean' && typeof b === 'boolean') return Number(b) - Number(a);
  if (typeof a === 'string' && typeof b === 'string') return compareNames(a, b);
  const difference = numberOf(a) - numberOf(b);
  return Number.isNaN(difference) ? compareNames(textOf(a), textOf(b)) : difference;
}

function compareExactly(a: string, b: string) {
  return a < b ? -1 : Number(a > b);
}

/** Stricter than `Number`, which takes null and an empty text for 0. */
function numberOf(value: unknown) {
  return Number.isFinite(parseFloat(String(value))) ? Number(value) : NaN;
}

function textOf(value: unknown) {
  return dayjs.isDayjs(value) ? value.format(DatePatternConstants.standardDate) : String(value ?? '');
}
