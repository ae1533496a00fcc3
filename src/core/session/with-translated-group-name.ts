import type { TranslateService } from '@ngx-translate/core';
import { GroupKind } from '~/core/enums/people';
import { Group } from '~/core/models/group';

/** Returns a copy of the group. The group of the whole team gets a translated name, because it has none of its own. */
export function withTranslatedGroupName(group: Group, translate: TranslateService) {
  const isWholeTeam = group.groupType === GroupKind.Program;
  return new Group(isWholeTeam ? { ...group, name: translate.instant('GROUPS.TEAM_GROUPS') } : group);
}
