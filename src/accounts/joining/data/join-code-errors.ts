import type { JoinCodeResult } from './join-code-result';
import type { JoinProgramRequest } from '~/core/models/join-program-request';
import type { Program } from '~/core/models/program';

/** Why a code leads no further, with the text that says so. */
export const joinCodeMessages = {
  programNotFound: 'VIEW_PROFILE.PROGRAM_CODE_INVALID',
  alreadyMember: 'VIEW_PROFILE.ALREADY_MEMBER',
  invitedThroughEmail: 'VIEW_PROFILE.INVITED_THROUGH_EMAIL',
  alreadyRequested: 'VIEW_PROFILE.REQUEST_SENT',
};

export type JoinCodeErrors = Partial<Record<keyof typeof joinCodeMessages, true>>;

export function holdsJoinCode(text: string) {
  return /[\da-f]{4}-[\da-f]{4}/i.test(text);
}

export function joinCodeErrors(
  result: JoinCodeResult | null,
  teams: Program[],
  requests: JoinProgramRequest[],
): JoinCodeErrors | null {
  if (!result?.joinCode) return { programNotFound: true };
  const { programId } = result.joinCode;
  if (teams.some(({ id }) => id === programId)) return { alreadyMember: true };
  if (result.isUserInProgram) return { invitedThroughEmail: true };
  return requests.some(request => request.programId === programId) ? { alreadyRequested: true } : null;
}
