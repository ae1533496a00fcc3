import { createSelector } from '@ngxs/store';
import { createSharedMembers } from './shared-member';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';
import { FileEntryDetailsState } from '~/files/library/data/file-entry-details.state';
import { LibraryEntriesSelectors } from '~/files/library/data/library-entries.selectors';

export class FileDetailsSelectors {
  static readonly sharedMembers = createSelector(
    [CurrentTeamSelectors.members, CurrentTeamSelectors.groups, FileEntryDetailsState.fileSharing],
    (members, groups, sharing) => createSharedMembers(members, groups, sharing),
  );

  static readonly entryDetails = createSelector(
    [FileEntryDetailsState.entryDetailsId, LibraryEntriesSelectors.entries],
    (entryId, entries) => entries.find(({ id }) => id === entryId),
  );
}
