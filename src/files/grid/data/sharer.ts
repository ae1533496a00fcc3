import { createSelector } from '@ngxs/store';
import { Contact } from '~/core/models/contact';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';
import type { FileEntry } from '~/files/data/file-entry';

/** The chat's contacts can lack a sharer, who is then looked up among these. */
export const membersAsContacts = createSelector(
  [CurrentTeamSelectors.members, CurrentTeamSelectors.teamId],
  (members, teamId) =>
    members.map(
      ({ id, firstName, lastName, photo }) =>
        new Contact({ id, firstName, lastName, photo, programIds: teamId ? [teamId] : [] }),
    ),
);

/** Whoever shared the entry, as long as they belong to its team. */
export function findSharer({ sharedByPersonId, programId }: Partial<FileEntry>, people: readonly Contact[]) {
  return people.find(({ id, programIds }) => id === sharedByPersonId && programIds?.includes(programId!));
}
