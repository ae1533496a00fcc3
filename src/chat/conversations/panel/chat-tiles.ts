import type { Contact } from '~/core/models/contact';
import type { Group } from '~/core/models/group';
import { MemberTileModel } from '~/core/models/member-tile-model';
import { GroupTile } from '~/shared/assign/group-tile';

// The signed-in person is in every conversation of theirs anyway, and so on no tile.

export function personTiles(contacts: readonly Contact[], userId: number | null) {
  return contacts
    .filter(({ id }) => id !== userId)
    .map(({ id, name, firstName, lastName, photo }) => new MemberTileModel({ id, name, firstName, lastName, photo }));
}

export function groupTiles(groups: readonly Group[], userId: number | null, countText: (count: number) => string) {
  return groups.flatMap(({ id, name, personIds: all }) => {
    const personIds = all?.filter(personId => personId !== userId) ?? [];
    return personIds.length ? new GroupTile({ id, name, personIds, details: [countText(personIds.length)] }) : [];
  });
}
