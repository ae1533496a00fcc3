import type { Dayjs } from '~/core/helpers/dayjs';

/** Optional details. A property exists only if a column of the spreadsheet is matched to it. */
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

/** A person read from a row of the spreadsheet. */
export interface MassUploadPerson extends MassUploadDetails {
  /** Position of the row in the spreadsheet. */
  index: number;
  programId: number;
  firstName?: string;
  lastName?: string;
  email?: string;
  roles?: string;
}

/** A person from the spreadsheet, as checked by the user and sent to the server. */
export interface MassUploadRecord extends MassUploadDetails {
  index: number;
  firstName: string;
  lastName: string;
  role: number;
  email?: string | null;
  ignore: boolean;
  duplicated: boolean;
}
