import { OrgSettingsRoute } from '~/core/enums/routes';

export const orgUsersPath = `/${OrgSettingsRoute.root}/${OrgSettingsRoute.users}`;
