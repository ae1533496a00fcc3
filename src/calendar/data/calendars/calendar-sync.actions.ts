import type { CalendarRedirectionModel } from './calendar-redirection';
import type { ImportedCalendarOption } from './imported-calendar-option';
import type { CalendarType } from '~/core/enums/calendar';
import type { Calendar } from '~/core/models/calendar';

export class GetListOfCalendars {
  static readonly type = '[Calendar Sync] Get list of calendars';
}

export class AddPersonSyncCalendarWithSpecificType {
  static readonly type = '[Calendar Sync] Add person sync calendar with specific type';
  constructor(readonly payload: CalendarType) {}
}

export class CreateTheMissingSystemCalendarForTheCurrentPerson {
  static readonly type = '[Calendar Sync] Create the missing system calendar for the current person';
}

/** `payload` is the email address of the account. */
export class DeleteAccountCalendars {
  static readonly type = '[Calendar Sync] Delete account calendars';
  constructor(readonly payload: string) {}
}

export class DeleteCalendar {
  static readonly type = '[Calendar Sync] Delete calendar';
  constructor(readonly payload: number) {}
}

export class GetRedirectUri {
  static readonly type = '[Calendar Sync] Get redirect uri';
  constructor(
    readonly id: number,
    readonly type: CalendarType,
  ) {}
}

export class SaveSelectedCalendarsForAccount {
  static readonly type = '[Calendar Sync] Save selected calendars for account';
  constructor(readonly payload: ImportedCalendarOption[]) {}
}

export class UpdateCalendar {
  static readonly type = '[Calendar Sync] Update calendar';
  constructor(readonly calendar: Calendar) {}
}

export class SetAuthorizePopupOptions {
  static readonly type = '[Calendar Sync] Set authorize popup options';
  constructor(readonly payload: string) {}
}

export class ShowCalendar {
  static readonly type = '[Calendar Sync] Show calendar';
  constructor(readonly id: number) {}
}

/** Opens the sign-in page of Google or Microsoft. The calendar page handles this action. */
export class NavigateToAuthorizeByRedirectionModel {
  static readonly type = '[Calendar Sync] Navigate to authorize by redirection model';
  constructor(
    readonly type: CalendarType,
    readonly model: CalendarRedirectionModel,
    readonly options: string,
  ) {}
}

export class OpenPopupToChooseWhichCalendarTypeToAdd {
  static readonly type = '[Calendar Sync] Open popup to choose which calendar type to add';
}

export class OpenPopupToChooseWhichCalendarsToAdd {
  static readonly type = '[Hub] Open popup to choose which calendars to add';
  constructor(readonly payload: ImportedCalendarOption[]) {}
}
