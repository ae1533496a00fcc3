import type { AccessFlag, PermissionSection } from '~/core/enums/access';
import { AccessFlagHelper } from '~/core/helpers/access-flag.helper';
import type { CurrentUser } from '~/core/models/current-user';
import type { ProgramInfo } from '~/core/models/program-info';

/**
 * Whether the user has the access right `level` for a section of the current team. The team's owner has every right,
 * unless `ownerHasAllRights` is false.
 */
export function can(
  user: CurrentUser | null,
  team: ProgramInfo | null,
  section: PermissionSection,
  level: AccessFlag,
  ownerHasAllRights = true,
) {
  if (!user || !team) return false;
  if (ownerHasAllRights && user.id && user.id === team.ownerId) return true;
  const entry = user.accesses?.find(({ feature }) => feature === section);
  return !!entry && AccessFlagHelper.can(entry.access, level);
}
