import type { CurrentUser } from '~/core/models/current-user';

/** Administrators work in teams that they don't belong to. */
export function isInCurrentTeam({ currentProgramId, programIds, isAdmin }: CurrentUser) {
  return !!currentProgramId && (isAdmin || programIds.includes(currentProgramId));
}
