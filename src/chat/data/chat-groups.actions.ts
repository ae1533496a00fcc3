export class LoadAllGroups {
  static readonly type = '[Chat Groups] Load all groups';
}
