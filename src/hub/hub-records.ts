import type { AvailabilityStatus } from '~/core/enums/people';

export interface PersonAvailability {
  personId: number;
  availabilityStatus: AvailabilityStatus;
}

/** Somebody whom a mass upload is creating. */
export interface UploadedPerson {
  personId: number;
  email: string;
  firstName: string;
  lastName: string;
  roleId: number;
}
