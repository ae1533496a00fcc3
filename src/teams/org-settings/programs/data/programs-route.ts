import { OrgSettingsRoute } from '~/core/enums/routes';

export const programsRoute = [OrgSettingsRoute.root, OrgSettingsRoute.programs];
