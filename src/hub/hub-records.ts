import type { AvailabilityStatus } from '~/core/enums/people';

export interface PersonAvailability {
  personId: number;
  availabilityStatus: AvailabilityStatus;
}

/** A new user whom the server is creating, from a form or an uploaded spreadsheet. */
export interface UploadedPerson {
  personId: number;
  email: string;
  firstName: string;
  lastName: string;
  roleId: number;
}
