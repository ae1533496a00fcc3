import type { TranslateService } from '@ngx-translate/core';
import { GroupKind } from '~/core/enums/people';
import { Group } from '~/core/models/group';

/** The group of the whole team has no name of its own. */
export function entitleGroup(group: Group, translate: TranslateService) {
  const isWholeTeam = group.groupType === GroupKind.Program;
  return new Group(isWholeTeam ? { ...group, name: translate.instant('GROUPS.TEAM_GROUPS') } : group);
}
