import { InvitationStep } from './invitation.enums';
import type { ProgramInvite } from '~/accounts/data/program-invite';
import { PersonProgramStatus } from '~/core/enums/people';

/** The step that a page opens on; the two pages differ only in what they show to a member. */
export function initialStep({ personProgramStatus }: ProgramInvite, forMember: InvitationStep) {
  if (personProgramStatus === PersonProgramStatus.Active) return forMember;
  return personProgramStatus === PersonProgramStatus.InviteDeclined
    ? InvitationStep.Collision
    : InvitationStep.Verification;
}

/** The team's picture in its whole size, at the address that needs no session. */
export function freePicture(photo?: string | null) {
  return photo ? photo.replace('Preview', 'Free').replace(/\/\d+\/\d+$/, '') : null;
}
