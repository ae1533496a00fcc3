import { findContacts } from '~/chat/data/rules/known-contacts';
import { FileUrlHelper } from '~/core/helpers/file-url.helper';
import { SortHelper } from '~/core/helpers/sort.helper';
import type { Contact } from '~/core/models/contact';

/** Its creator stands for a group while they are in it, else its first member by name; the others are counted. */
export function groupAvatar(
  { personIds, creatorId }: { personIds?: number[]; creatorId?: number },
  contacts: readonly Contact[],
) {
  const members = findContacts(contacts, personIds ?? []).sort(SortHelper.compareByNameFn);
  const face: Contact | undefined = members.find(({ id }) => id === creatorId) ?? members[0];
  return {
    photo: face ? face.photo : FileUrlHelper.getDownloadUrl(0),
    initials: face?.photo ? undefined : face?.initials,
    peopleCount: members.length - 1,
  };
}
