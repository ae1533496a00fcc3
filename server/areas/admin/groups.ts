import { AccessFlag, PermissionSection as Section } from '../../../src/core/enums/access';
import { GroupKind } from '../../../src/core/enums/people';
import type { Assign } from '../../../src/core/models/assign';
import type { Group as GroupModel } from '../../../src/core/models/group';
import { announceGroups, dropGroup } from '../../changes';
import type { Person } from '../../data/people';
import { can, teamFor } from '../../data/rights';
import type { Group } from '../../data/teams';
import { membershipOf, nextId, groupsOf } from '../../data/world';
import { filled, idIn, list, optional, read, whole } from '../../input';
import { allow, found } from '../../refusal';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { followGroups } from '../chat/changes';
import { memberFor } from '../people/access';

const { View, Edit, Create, Delete } = AccessFlag;
const section = Section.TeamSettingsGroupsSection;

export const groups: Area = (api, service) => {
  const { world } = service;

  const groupFor = (person: Person, id: number, flag: AccessFlag) =>
    found(
      groupsOf(world, teamFor(world, person, section, flag).id).find(group => group.id === id),
      'This group no longer exists.',
    );

  const customGroupFor = (person: Person, id: number, flag: AccessFlag) => {
    allow(groupFor(person, id, flag).groupType === GroupKind.Custom, 'This group follows the team and its roles.');
    return world.customGroups.find(group => group.id === id)!;
  };

  const setMembers = (group: Group, personIds: number[]) => {
    const before = new Set(group.personIds);
    group.personIds = [...new Set(personIds)].filter(id => membershipOf(world, id, group.programId));
    announceGroups(service, group.programId);
    if (!world.conversations.some(({ groupIds }) => groupIds.includes(group.id))) return;
    for (const id of group.personIds.filter(id => !before.has(id))) followGroups(service, id);
  };

  const create = (programId: number, name: string, personIds: number[]): Wire<GroupModel> => {
    const group = { id: nextId(world.customGroups), programId, name, groupType: GroupKind.Custom, personIds: [] };
    world.customGroups.push(group);
    setMembers(group, personIds);
    return group;
  };

  api.get('/Group/Single/:id', ({ person, params }): Wire<GroupModel> => groupFor(person, idIn(params), View));

  api.get('/Group/Duplicate/:id', ({ person, params }) => {
    const { programId, name, personIds } = groupFor(person, idIn(params), Create);
    return create(programId, `${name} (copy)`, personIds);
  });

  api.post('/Group', ({ person, body }) => {
    const { name, personIds } = read(body, { name: filled, personIds: optional(list(whole)) });
    return create(teamFor(world, person, section, Create).id, name.trim(), personIds ?? []);
  });

  api.put('/Group', ({ person, body }): Wire<GroupModel> => {
    const { id, name } = read(body, { id: whole, name: filled });
    const group = customGroupFor(person, id, Edit);
    group.name = name.trim();
    announceGroups(service, group.programId);
    return group;
  });

  api.delete('/Group/:id', ({ person, params }) => {
    const group = customGroupFor(person, idIn(params), Delete);
    world.customGroups = world.customGroups.filter(other => other !== group);
    dropGroup(service, group.programId, group.id);
  });

  api.get('/GroupAssign/:id', ({ person, params }) => toAssign(groupFor(person, idIn(params), View)));

  /** From a group's page, or from a user's. */
  api.put('/GroupAssign/UpdateMembers', ({ person, body }) => {
    const { id, personIds } = read(body, { id: whole, personIds: optional(list(whole)) });
    const isOfUsers = can(world, person, person.currentProgramId, Section.TeamSettingsUsersSection, Edit);
    const team = teamFor(world, person, isOfUsers ? Section.TeamSettingsUsersSection : section, Edit);
    const group = found(
      world.customGroups.find(group => group.id === id && group.programId === team.id),
      'This group no longer exists.',
    );
    setMembers(group, personIds ?? []);
    return toAssign(group);
  });

  api.put('/GroupAssign', ({ person, body }): Wire<GroupModel>[] => {
    const { id, featureIds } = read(body, { id: whole, featureIds: list(whole) });
    const { team } = memberFor(world, person, id, Section.TeamSettingsUsersSection, Edit);
    for (const group of world.customGroups.filter(({ programId }) => programId === team.id)) {
      const belongs = featureIds.includes(group.id);
      if (belongs === group.personIds.includes(id)) continue;
      setMembers(group, belongs ? [...group.personIds, id] : group.personIds.filter(other => other !== id));
    }
    return groupsOf(world, team.id);
  });
};

const toAssign = ({ personIds }: Group): Wire<Assign> => ({ groupIds: [], personIds });
