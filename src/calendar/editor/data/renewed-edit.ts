import { type EventEdit, areTimesChanged } from './event-draft';
import { areSettingsChanged, isEndChanged } from './repeat-settings';
import { CalendarEvent } from '~/core/models/calendar-event';
import { changedFields } from '~/core/store/changed-fields';

/**
 * What was changed here, over the event as the server has it now. When an event takes place is one field: its times and
 * their zone, and how it repeats until when.
 */
export function renewEdit(edit: EventEdit, now: EventEdit): EventEdit {
  const fields = { ...now.draft.fields, ...changedFields(edit.draft.fields, edit.opened.fields) };
  if (!isMoved(edit)) return { ...now, draft: { ...now.draft, fields } };
  const { isAllDay, isEnabledTimeZone } = edit.draft.fields;
  return {
    ...edit,
    event: new CalendarEvent({ ...now.event, ...whenOf(edit.event) }),
    draft: { ...edit.draft, fields: { ...fields, isAllDay, isEnabledTimeZone }, repeat: renewEnd(edit, now) },
  };
}

/** Where the series was cut meanwhile, its later dates are gone or another's: they don't come back by a new hour. */
function renewEnd({ opened, draft }: EventEdit, { opened: { repeat: stored } }: EventEdit) {
  if (!stored.isRecurrenceEvent || isEndChanged(opened.repeat, draft.repeat)) return draft.repeat;
  const { ends, after, untilDay } = stored;
  return { ...draft.repeat, ends, after, untilDay };
}

function isMoved(edit: EventEdit) {
  const { opened, draft } = edit;
  const isRepeated = (form: typeof draft) => form.repeat.isRecurrenceEvent;
  return (
    areTimesChanged(edit) ||
    opened.fields.isEnabledTimeZone !== draft.fields.isEnabledTimeZone ||
    isRepeated(opened) !== isRepeated(draft) ||
    (isRepeated(draft) && areSettingsChanged(opened.repeat, draft.repeat))
  );
}

function whenOf({
  startTime,
  endTime,
  isAllDay,
  timeZone,
  timeZoneId,
  recurrenceRule,
  untilTime,
  endType,
}: CalendarEvent) {
  return { startTime, endTime, isAllDay, timeZone, timeZoneId, recurrenceRule, untilTime, endType };
}
