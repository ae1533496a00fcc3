import { findContact } from './known-contacts';
import type { Contact } from '~/core/models/contact';
import { ContactListItem } from '~/core/models/contact-list-item';
import { Group } from '~/core/models/group';

export class GroupContactHelper {
  /** The group as a row of the pickers. */
  static mapToContacts({ id, name, personIds, programId }: Group) {
    const title = name?.trim() ?? '';
    return new ContactListItem({
      id,
      groupId: id,
      uuid: `group-${id}`,
      isGroup: true,
      title,
      firstLetter: [...title][0]?.toUpperCase() ?? '',
      personIds,
      members: personIds?.length ?? 0,
      programIds: [programId],
    });
  }

  /** A copy with only the people who are still in the group's team. */
  static setActiveMembers(group: Group, contacts: readonly Contact[]) {
    const isActive = (id: number) => findContact(contacts, id)?.programIds?.includes(group.programId);
    return new Group({ ...group, personIds: group.personIds?.filter(isActive) ?? [] });
  }
}
