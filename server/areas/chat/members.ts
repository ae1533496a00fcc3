import { chatGroupsOf } from '../../data/chat/conversations';
import type { Person } from '../../data/people';
import { contactIdsOf, type World } from '../../data/world';
import { list, optional, read, whole } from '../../input';
import { allow } from '../../refusal';

/**
 * The people and groups that somebody has chosen, with the groups' people and the person among the members.
 * Beside those who are in already, only people and groups of the person's own teams may be chosen.
 */
export function membersFrom(world: World, person: Person, assignee: unknown, present = nobody) {
  const chosen = read(assignee, { personIds: optional(list(whole)), groupIds: optional(list(whole)) });
  const [personIds, groupIds] = [chosen.personIds ?? [], chosen.groupIds ?? []];
  const groups = chatGroupsOf(world, person.id).filter(({ id }) => groupIds.includes(id));
  const knownPeople = new Set([...contactIdsOf(world, person.id), ...present.personIds]);
  const knownGroups = new Set([...groups.map(({ id }) => id), ...present.groupIds]);
  allow(
    personIds.every(id => knownPeople.has(id)) && groupIds.every(id => knownGroups.has(id)),
    'You can only talk to people of your own teams.',
  );
  return { personIds: [...new Set([person.id, ...personIds, ...groups.flatMap(group => group.personIds)])], groupIds };
}

const nobody = { personIds: [] as number[], groupIds: [] as number[] };
