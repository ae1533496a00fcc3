import type { GroupKind } from '~/core/enums/people';
import type { DatatableFilterValue } from '~/core/models/datatable-filter-value';

export class SetGroupsEditMode {
  static readonly type = '[Groups View] Set edit mode';
  constructor(readonly value: boolean) {}
}

export class SwitchGroupsMode {
  static readonly type = '[Groups View] Switch mode';
}

export class LoadGroups {
  static readonly type = '[Groups List] Load groups';
}

export class GroupsAfterTranslateInitialized {
  static readonly type = '[Groups List] After translate initialized';
}

export class DuplicateGroup {
  static readonly type = '[Groups List] Duplicate group';
  constructor(readonly groupId: number) {}
}

export class DeleteGroup {
  static readonly type = '[Groups List] Delete group';
  constructor(readonly groupId: number) {}
}

export class LoadGroup {
  static readonly type = '[Group] Load group';
  constructor(readonly groupId: number) {}
}

export class CreateGroup {
  static readonly type = '[Group] Create group';
}

export class UpdateGroup {
  static readonly type = '[Group] Update group';
}

export class SetGroupFilter {
  static readonly type = '[Group] Set filter';
  constructor(readonly payload: Partial<DatatableFilterValue>) {}
}

export class SetGroupType {
  static readonly type = '[Group] Set group type';
  constructor(readonly groupType: GroupKind) {}
}

export class SelectGroupUsers {
  static readonly type = '[Group] Select users';
  constructor(readonly payload: number[]) {}
}

export class ClearGroupUsers {
  static readonly type = '[Group] Clear users';
}

export class ClearCurrentGroup {
  static readonly type = '[Group] Clear current group';
}

export class SetGroupSearch {
  static readonly type = '[Group] Set search';
  constructor(readonly payload: string) {}
}

export class ClearGroupSearch {
  static readonly type = '[Group] Clear search';
}
