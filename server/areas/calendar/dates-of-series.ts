import { AccessFlag } from '../../../src/core/enums/access';
import { toEvent, type CalendarEvent } from '../../data/calendar/events';
import { changeDate, changedDatesOf, cutSeries, removeDate, seriesOf, splitSeries } from '../../data/calendar/series';
import type { Person } from '../../data/people';
import { optional, read, whole } from '../../input';
import type { Area } from '../../service';
import { allowToAssign, ownEventFor } from './access';
import { knownOf, tell, tellChanged, tellLostDates, tellSplit } from './changes';
import { readEvent } from './event-body';
import { addSchedule } from './schedule';

/** One date of a series, or all from one on. A client names it by the start that the series gives it. */
export const datesOfSeries: Area = (api, service) => {
  const { world } = service;

  function dateIn(person: Person, body: unknown, flag: AccessFlag) {
    const { id, originalStartTime: date } = read(body, { id: whole, originalStartTime: whole });
    const { recurrenceEventId } = read(body, { recurrenceEventId: optional(whole) });
    return { series: seriesOf(world, ownEventFor(world, person, recurrenceEventId || id, flag)), date };
  }

  /** A shortened series names its cut. */
  const withCut = (series: CalendarEvent, cut: number) => ({ ...series, originalStartTime: cut });

  api.put('/CalendarEvent/UpdateOccurrence', ({ person, body }) => {
    const { series, date } = dateIn(person, body, AccessFlag.Edit);
    const { recurrenceRule, untilTime, ...changes } = readEvent(world, body);
    allowToAssign(world, person, series.programId, changes, series);
    const changed = changedDatesOf(world, series).find(({ originalStartTime }) => originalStartTime === date);
    const former = changed ? knownOf(world, changed) : {};
    const row = changeDate(world, series, date, changes);
    tellChanged(service, row, former, 'dateChanged');
    return { ...toEvent(world, row, person.id), itineraryEvents: addSchedule(service, row, body) };
  });

  api.post('/CalendarEvent/DeleteOccurrence', ({ person, body }) => {
    const { series, date } = dateIn(person, body, AccessFlag.Delete);
    const row = removeDate(world, series, date);
    tell(service, 'dateRemoved', row);
    return toEvent(world, row, person.id);
  });

  api.put('/CalendarEvent/UpdateOccurrencesFromCurrent', ({ person, body }) => {
    const { series, date } = dateIn(person, body, AccessFlag.Edit);
    const changes = readEvent(world, body);
    allowToAssign(world, person, series.programId, changes, series);
    const changedDates = changedDatesOf(world, series);
    const next = splitSeries(world, series, date, changes);
    const old = withCut(series, date);
    tellSplit(service, old, next);
    tellLostDates(service, series, changedDates);
    addSchedule(service, next, body);
    return [old, next].map(half => toEvent(world, half, person.id));
  });

  api.post('/CalendarEvent/DeleteOccurrencesFromCurrent', ({ person, body }) => {
    const { series, date } = dateIn(person, body, AccessFlag.Delete);
    const changedDates = changedDatesOf(world, series);
    cutSeries(world, series, date);
    tell(service, 'cut', withCut(series, date));
    tellLostDates(service, series, changedDates);
    return toEvent(world, withCut(series, date), person.id);
  });
};
