import { TeamSettingsRoute } from '~/core/enums/routes';
import type { AppMenuItem } from '~/frame/data/app-menu';
import { PrimaryMenuItem } from '~/frame/data/primary-menu-item';

/**
 * Provided as `APP_MENU`, which nothing reads: the menu of the team's settings gets its items from
 * `TeamSettingsPrimaryMenuState`.
 */
export const TeamSettingsMenuItems: AppMenuItem[] = [
  { value: PrimaryMenuItem.Empty },
  {
    route: TeamSettingsRoute.ProgramSettings,
    name: 'Program Settings',
    icon: 'settings',
    value: PrimaryMenuItem.Settings,
  },
  { route: TeamSettingsRoute.Roles, name: 'Roles', icon: 'roles', value: PrimaryMenuItem.Roles },
  { route: TeamSettingsRoute.Users, name: 'Users', icon: 'account_circle', value: PrimaryMenuItem.Users },
  { route: TeamSettingsRoute.Groups, name: 'Groups', icon: 'group_work', value: PrimaryMenuItem.Groups },
];
