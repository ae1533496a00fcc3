import type { CalendarEventDetailsStep } from './calendar-event-details.enums';

export class SetEventDetailsData {
  static readonly type = '[Calendar event details] Set event details data';
  constructor(
    readonly eventId: number,
    readonly eventStartTime: number,
  ) {}
}

export class ChangeEventDetailsStep {
  static readonly type = '[Calendar event details] Change event details step';
  constructor(readonly step: CalendarEventDetailsStep) {}
}

export class PreviousEventDetailsStep {
  static readonly type = '[Calendar event details] Previous event details step';
}

export class ReturnOnDetailsStep {
  static readonly type = '[Calendar event details] Return on details step';
}

export class LoadDefaultEventDate {
  static readonly type = '[Calendar event details] Load default event date';
}

export class ClearEventDetails {
  static readonly type = '[Calendar event details] Clear event details';
}
