import type { NewTagAssignment, TagAssignment } from '~/files/data/entry-tag';

export class ToggleDetailsPanel {
  static readonly type = '[FileEntryDetails] Toggle details panel';
}

export class OpenDetailsPanel {
  static readonly type = '[FileEntryDetails] Open details panel';
}

export class CloseDetailsPanel {
  static readonly type = '[FileEntryDetails] Close details panel';
}

export class SetFileEntryDetails {
  static readonly type = '[FileEntryDetails] Set file entry details';
  constructor(readonly payload: number | null) {}
}

export class LoadFileEntryActivities {
  static readonly type = '[FileEntryDetails] Load file entry activities';
  constructor(readonly payload: number) {}
}

export class LoadFileSharing {
  static readonly type = '[FileEntryDetails] Load file sharing';
  constructor(readonly payload: number) {}
}

export class LoadTags {
  static readonly type = '[FileEntryDetails] Load tags';
}

/** Has no effect, because each entry already contains its tags. */
export class LoadAssignedTags {
  static readonly type = '[FileEntryDetails] Load assigned tags';
  constructor(readonly payload: number) {}
}

export class CreateTag {
  static readonly type = '[FileEntryDetails] Create tag';
  constructor(readonly payload: NewTagAssignment) {}
}

export class DeleteTag {
  static readonly type = '[FileEntryDetails] Delete tag';
  constructor(readonly tag: TagAssignment) {}
}
