import { createSelector } from '@ngxs/store';
import { Contact } from '~/core/models/contact';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';

/** The chat's contacts can lack a sharer, who is then looked up among these. */
export const membersAsContacts = createSelector(
  [CurrentTeamSelectors.members, CurrentTeamSelectors.teamId],
  (members, teamId) =>
    members.map(
      ({ id, firstName, lastName, photo }) =>
        new Contact({ id, firstName, lastName, photo, programIds: teamId ? [teamId] : [] }),
    ),
);
