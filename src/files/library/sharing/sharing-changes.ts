import { Assign } from '~/core/models/assign';
import { LibraryFileSharing } from '~/core/models/library-file-sharing';

const accesses = ['editAccess', 'viewAccess'] as const;
type Access = (typeof accesses)[number];
type Sharing = Pick<LibraryFileSharing, Access>;

/** The stored sharing, in which those have another access to whom a sheet gave one since it opened. */
export function withSharingChanges(stored: LibraryFileSharing, shown: Sharing, chosen: Sharing) {
  const merge = (access: Access, kind: 'groupIds' | 'personIds') => {
    const ids = (sharing: Sharing, access: Access) => sharing[access][kind] ?? [];
    const isIn = (sharing: Sharing, id: number) => accesses.some(access => ids(sharing, access).includes(id));
    // Whoever had no right of their own in the sheet keeps a higher one that they were given elsewhere.
    const isRaised = (id: number) => !isIn(shown, id) && ids(stored, 'editAccess').includes(id);
    const isChanged = (id: number) =>
      !isRaised(id) && accesses.some(access => ids(shown, access).includes(id) !== ids(chosen, access).includes(id));
    return [...ids(stored, access).filter(id => !isChanged(id)), ...ids(chosen, access).filter(isChanged)];
  };
  const [editAccess, viewAccess] = accesses.map(
    access => new Assign({ groupIds: merge(access, 'groupIds'), personIds: merge(access, 'personIds') }),
  );
  return new LibraryFileSharing({ ...stored, editAccess, viewAccess });
}
