import { createSelector } from '@ngxs/store';
import { Contact } from '~/core/models/contact';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';

/**
 * The members of the current team as contacts. Needed to show the name and photo of the user who shares a file, because
 * the chat's contacts may not include this user.
 */
export const membersAsContacts = createSelector(
  [CurrentTeamSelectors.members, CurrentTeamSelectors.teamId],
  (members, teamId) =>
    members.map(
      ({ id, firstName, lastName, photo }) =>
        new Contact({ id, firstName, lastName, photo, programIds: teamId ? [teamId] : [] }),
    ),
);
