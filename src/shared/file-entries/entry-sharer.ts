import { FileUrlHelper } from '~/core/helpers/file-url.helper';
import { Contact } from '~/core/models/contact';
import type { FileEntry } from '~/files/data/file-entry';

/**
 * Who lets the person see somebody else's entry: its sharer, looked up in one list after another, or its owner where it
 * only lies in a shared folder. A sharer who isn't found, or has left the entry's team, has no name.
 */
export function sharerOf(entry: Partial<FileEntry>, ...lists: (readonly Contact[] | null | undefined)[]) {
  const { sharedByPersonId, programId } = entry;
  if (!sharedByPersonId) return ownerOf(entry);
  for (const people of lists) {
    const sharer = people?.find(({ id, programIds }) => id === sharedByPersonId && programIds?.includes(programId!));
    if (sharer) return sharer;
  }
  return new Contact({ photo: FileUrlHelper.getDownloadUrl(0) });
}

export function ownerOf({ personId, personFirstName, personLastName, personPhoto }: Partial<FileEntry>) {
  return new Contact({ id: personId, firstName: personFirstName, lastName: personLastName, photo: personPhoto });
}
