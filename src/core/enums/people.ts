export enum AvailabilityStatus {
  Available = 0,
  Busy = 1,
  DoNotDisturb = 2,
  AppearOffline = 3,
  None = 4,
}

/** The colour of a status is the name of the member with the same number: `AvailabilityColor[status]`. */
export enum AvailabilityColor {
  green = 0,
  yellow = 1,
  red = 2,
  gray = 3,
}

export enum GroupKind {
  Program = 0,
  Custom = 1,
  Role = 2,
}

/** Rows of the picker of members and groups. */
export enum AssigneeRowKind {
  GroupLabel = 0,
  MemberLabel = 1,
  Groups = 2,
  Members = 3,
  Search = 4,
  Filter = 5,
  Chips = 6,
  Select = 7,
}
