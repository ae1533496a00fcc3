/**
 * Fields that a column of the spreadsheet can be matched to. Each is named after the property of `MassUploadPerson`
 * that it fills.
 */
export enum MassUploadEntryField {
  firstName = 0,
  middleName = 1,
  lastName = 2,
  email = 3,
  addressLine1 = 4,
  addressLine2 = 5,
  city = 6,
  stateProvidence = 7,
  zipCode = 8,
  mobilePhone = 9,
  dateOfBirth = 10,
  country = 11,
  ignoreColumn = 12,
  /** Users can't choose this field for a column. Only the server can, when it reads the spreadsheet. */
  roles = 13,
}

export enum MassUploadStep {
  choose = 0,
  parsing = 1,
  match = 2,
  review = 3,
  uploading = 4,
  complete = 5,
  inviting = 6,
}
