import type { Dayjs } from '~/core/helpers/dayjs';

/** Each is there only when a column is matched to it. */
export interface MassUploadDetails {
  middleName?: string;
  mobilePhone?: string;
  dateOfBirth?: Dayjs | null;
  addressLine1?: string;
  addressLine2?: string;
  city?: string;
  stateProvidence?: string;
  zipCode?: string;
  country?: string;
}

/** A row of the sheet, read as a person. */
export interface MassUploadPerson extends MassUploadDetails {
  /** The row's position in the sheet. */
  index: number;
  programId: number;
  firstName?: string;
  lastName?: string;
  email?: string;
  roles?: string;
}

/** A row of the review, as the server gets it. */
export interface MassUploadRecord extends MassUploadDetails {
  index: number;
  firstName: string;
  lastName: string;
  role: number;
  email?: string | null;
  ignore: boolean;
  duplicated: boolean;
}
