import type { AbstractControl, ValidationErrors, ValidatorFn } from '@angular/forms';
import { Validators } from '@angular/forms';
import type { EventGroup, RepeatGroup } from './calendar-form.service';
import { type Span, dayOf } from './event-span';
import { RepeatEnds } from '~/core/enums/calendar';

/** `spanOf` gives nothing while a date is missing. */
export function setDateRules({ controls }: EventGroup, repeat: RepeatGroup, spanOf: () => Span | undefined) {
  const rule = (errors: ValidationErrors, isBroken: (span: Span) => boolean): ValidatorFn => {
    return () => {
      const span = spanOf();
      return span && isBroken(span) ? errors : null;
    };
  };
  const isSameDay = ({ start, end }: Span) => dayOf(start) === dayOf(end);
  const endsAtStart = rule({ customEquallyError: true }, ({ start, end }) => start === end);
  const endsBefore = rule({ customErrorTime: true }, span => isSameDay(span) && span.start > span.end);
  const endsOnDayBefore = rule({ customError: true }, ({ start, end }) => dayOf(end) < dayOf(start));

  controls.endTime.setValidators(endsAtStart);
  controls.startDate.setValidators([Validators.required, endsOnDayBefore]);
  controls.startTime.setValidators([endsBefore, endsAtStart]);
  controls.untilDate.setValidators(({ value }: AbstractControl) =>
    repeat.controls.ends.value === RepeatEnds.On && !value ? { customUntilError: true } : null,
  );
}
