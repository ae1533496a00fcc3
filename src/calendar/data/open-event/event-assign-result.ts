import type { ExternalUser } from '~/core/models/calendar-event';
import type { MemberTileModel } from '~/core/models/member-tile-model';
import type { GroupTile } from '~/shared/assign/group-tile';

/** What the assign sheet of an event is opened with; those who are assigned are selected. */
export interface EventAssignData {
  members: MemberTileModel[];
  groups: GroupTile[];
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
