export class GetPrimaryMenuItems {
  static readonly type = '[TeamSettingsPrimaryMenu] Get primary menu items';
}
