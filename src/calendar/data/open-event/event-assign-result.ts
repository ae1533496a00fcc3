import type { ExternalUser } from '~/core/models/calendar-event';
import type { AssignPopupData } from '~/shared/assign/assign-popup-data';

/** What the assign sheet of an event is opened with; those who are assigned are selected. */
export interface EventAssignData extends AssignPopupData {
  externalUsers: ExternalUser[];
  /** Guests may be invited. */
  showExternalUsers: boolean;
}

/** What it answers. */
export interface EventAssignResult {
  groupIds: number[];
  /** People of a chosen group are not listed again. */
  personIds: number[];
  externalUsers: ExternalUser[];
}
