import { AvailabilityColor, AvailabilityStatus } from '~/core/enums/people';

export interface AvailabilityChoice {
  id: AvailabilityStatus;
  /** Translation key of the availability's name. */
  name: string;
  color: string;
}

export const availabilityChoices: readonly AvailabilityChoice[] = [
  createAvailabilityChoice(AvailabilityStatus.Available, 'PAGE_TOOLBAR.STATUSES.AVAILABLE'),
  createAvailabilityChoice(AvailabilityStatus.Busy, 'PAGE_TOOLBAR.STATUSES.BUSY'),
  createAvailabilityChoice(AvailabilityStatus.DoNotDisturb, 'PAGE_TOOLBAR.STATUSES.DO_NOT_DISTURB'),
];

function createAvailabilityChoice(id: AvailabilityStatus, name: string): AvailabilityChoice {
  return { id, name, color: AvailabilityColor[id] };
}
