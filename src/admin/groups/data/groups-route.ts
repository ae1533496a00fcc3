import { TeamSettingsRoute } from '~/core/enums/routes';

export enum GroupsRoute {
  GroupView = 'view',
  GroupEdit = 'edit',
  GroupsCreate = 'create',
}

/** The way to the overview, or to a page below it. */
export function groupsPath(...page: [] | [GroupsRoute, number]) {
  return ['/', TeamSettingsRoute.Root, TeamSettingsRoute.Groups, ...page];
}
