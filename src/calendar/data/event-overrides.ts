import { EventOverrideStatus } from '~/core/enums/calendar';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';

/** What makes an event none that stands for a date of a series. */
export const noDate: Partial<CalendarEventFields> = {
  recurrenceEventId: undefined,
  recurrenceRemoteId: '',
  originalStartTime: undefined,
  eventOverrideStatus: EventOverrideStatus.None,
};

export function isRemoval({ eventOverrideStatus: status }: CalendarEventFields) {
  return status === EventOverrideStatus.Remove || status === EventOverrideStatus.RemoveAndHide;
}

/** Such a row stands for one date, whatever rule it carries. */
export function isDateOfSeries({ recurrenceEventId, recurrenceRemoteId }: CalendarEventFields) {
  return !!recurrenceEventId || !!recurrenceRemoteId;
}

/** All of its dates, as one event. */
export function isWholeSeries(event: CalendarEventFields) {
  return !!event.recurrenceRule && !isDateOfSeries(event);
}

/** A moved date still stands for the day on which its series had it. */
export function getStartInSeries(event: CalendarEventFields) {
  return (isDateOfSeries(event) && event.originalStartTime) || event.startTime;
}

/** Imported rows may lack either id, and two missing ids are no match. */
export function refersTo(
  { recurrenceEventId, recurrenceRemoteId }: CalendarEventFields,
  series: Pick<CalendarEventFields, 'id' | 'remoteId'>,
) {
  return (
    (!!recurrenceEventId && recurrenceEventId === series.id) ||
    (!!recurrenceRemoteId && recurrenceRemoteId === series.remoteId)
  );
}

/** An override takes away all that its series has on that local day; an edited one shows in its place. */
export function filterRemovedAndEditedEvents<Event extends CalendarEventFields>(occurrences: Event[]) {
  const overridesByDay = new Map<string, Event[]>();
  for (const row of occurrences) {
    if (!row.originalStartTime || !(isRemoval(row) || row.eventOverrideStatus === EventOverrideStatus.Edit)) continue;
    const day = dayOf(row.originalStartTime);
    overridesByDay.set(day, [...(overridesByDay.get(day) ?? []), row]);
  }
  const isReplaced = (event: Event) => overridesByDay.get(dayOf(event.startTime))?.some(row => refersTo(row, event));
  return occurrences.filter(event => !isRemoval(event) && !isReplaced(event));
}

function dayOf(moment: number) {
  return new Date(moment * 1000).toDateString();
}
