export class LoadGroupsForAllUsersPrograms {
  static readonly type = "[Common Groups] Load groups for all user's programs";
}
