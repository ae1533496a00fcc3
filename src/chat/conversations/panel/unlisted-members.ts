import { Assign } from '~/core/models/assign';
import type { Conversation } from '~/core/models/conversation';
import type { Group } from '~/core/models/group';

export interface SheetContents {
  userId: number | null;
  /** Everybody who had a tile, in whichever team. */
  listedIds: ReadonlySet<number>;
  groups: readonly Pick<Group, 'id' | 'personIds'>[];
}

/** Nobody is thrown out for being unknown to the editor: who had no tile leaves only with a group. */
export function withUnlistedMembers(
  chosen: Assign,
  { personIds, groupIds }: Pick<Conversation, 'personIds' | 'groupIds'>,
  { userId, listedIds, groups }: SheetContents,
) {
  const dropped = groups.filter(({ id }) => groupIds?.includes(id) && !chosen.groupIds.includes(id));
  const leaving = new Set(dropped.flatMap(group => group.personIds));
  const staying = personIds.filter(id => id !== userId && !listedIds.has(id) && !leaving.has(id));
  return new Assign({ personIds: [...new Set([...chosen.personIds, ...staying])], groupIds: chosen.groupIds });
}
