import type { KeyEventsDates } from './key-events-print-request';
import type { KeyEventsLastView } from './key-events.enums';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

export class ChangeTypeOfView {
  static readonly type = '[Key Events] Change type of view';
  constructor(readonly payload: KeyEventsLastView) {}
}

/** Asks the user for confirmation, then deletes the event. The page "Key events" handles this action. */
export class IntentionToDeleteKeyEvent {
  static readonly type = '[Key Events] Intention to delete key event';
  constructor(readonly payload: CalendarEventOccurrence) {}
}

export class PrepareResultOfPrintDialog {
  static readonly type = '[Key Events] Prepare result of print dialog';
  constructor(
    readonly keyEvents: CalendarEventItem[],
    readonly eventsDate: KeyEventsDates,
  ) {}
}

export class SetKeyEventsSearchQuery {
  static readonly type = '[Key Events] Set search query';
  constructor(readonly query: string) {}
}

export class SetViewportCount {
  static readonly type = '[Key Events] Set Viewport Count';
  constructor(readonly countInRow: number) {}
}

export class GetListKeyEventsForPrint {
  static readonly type = '[Key Events] Get list key events for print';
  constructor(readonly eventsDate?: KeyEventsDates) {}
}
