import type { RoleListItem } from '../../../src/admin/roles/data/role-list-item';
import type { RoleProgram } from '../../../src/admin/roles/data/role-program';
import type { RoleUser } from '../../../src/admin/roles/data/role-user';
import { AccessFlag, PermissionSection } from '../../../src/core/enums/access';
import { announceGroups, changeRole, dropGroup } from '../../changes';
import type { Person } from '../../data/people';
import { teamFor } from '../../data/rights';
import { addRole, type Role } from '../../data/roles';
import { everybodyOf, membershipOf, personById, rolesOf } from '../../data/world';
import { idIn, listIn, read, record, whole } from '../../input';
import { found, refuse } from '../../refusal';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { mergeAccesses, readRole, readRoleName, toAccessRecords } from './role-records';

const { Edit, Create, Delete } = AccessFlag;
const section = PermissionSection.TeamSettingsRolesSection;

export const roles: Area = (api, service) => {
  const { world, hub } = service;

  const roleFor = (person: Person, id: number, flag?: AccessFlag) =>
    found(
      rolesOf(world, teamFor(world, person, section, flag).id).find(role => role.id === id),
      'This role no longer exists.',
    );

  const holdersOf = ({ id, programId }: Role) => everybodyOf(world, programId).filter(({ roleId }) => roleId === id);

  const toListItem = (role: Role): Wire<RoleListItem> => ({
    id: role.id,
    name: role.name,
    count: holdersOf(role).length,
  });

  const toRoleProgram = (role: Role): Wire<RoleProgram> => ({
    ...toListItem(role),
    programId: role.programId,
    accesses: toAccessRecords(role),
  });

  const create = (programId: number, draft: Pick<Role, 'name' | 'accesses'>) => {
    const role = addRole(world, programId, draft);
    announceGroups(service, programId);
    return role;
  };

  api.get('/RoleProgramList', ({ person }) => rolesOf(world, teamFor(world, person, section).id).map(toListItem));

  api.get('/RoleProgram/:id', ({ person, params }) => toRoleProgram(roleFor(person, idIn(params))));

  api.get('/RoleProgramAccessList/:id', ({ person, params }) => toAccessRecords(roleFor(person, idIn(params))));

  /** A template's role has no holders. */
  api.get('/RolePersonProgramList/:id', ({ person, params }) => {
    if (world.templateRoles.some(({ id }) => id === idIn(params))) return [];
    return holdersOf(roleFor(person, idIn(params))).map(({ personId }): Wire<RoleUser> => {
      const { firstName, lastName, photo } = personById(world, personId)!;
      return { personId, firstName, lastName, photo };
    });
  });

  api.post('/RoleProgram/Create', ({ person, body }) =>
    toRoleProgram(create(teamFor(world, person, section, Create).id, readRole(body))),
  );

  api.post('/RoleProgram/Duplicate', ({ person, body }) => {
    const { programId, accesses } = roleFor(person, read(body, { id: whole }).id, Create);
    return toListItem(create(programId, { name: readRoleName(body), accesses }));
  });

  api.put('/RoleProgram', ({ person, body }) => {
    const role = roleFor(person, read(body, { id: whole }).id, Edit);
    const { name, accesses } = readRole(body);
    Object.assign(role, { name, accesses: mergeAccesses(role.accesses, accesses) });
    hub.send(
      holdersOf(role).map(({ personId }) => personId),
      'SetProgram',
    );
    announceGroups(service, role.programId);
  });

  api.put('/RoleProgram/UpdateRoles', ({ person, body }) => {
    const changes = listIn(body, record).map(change => {
      const { personId, roleProgramId } = read(change, { personId: whole, roleProgramId: whole });
      const role = roleFor(person, roleProgramId, Delete);
      found(membershipOf(world, personId, role.programId), 'This person is not in the team.');
      return { holder: personById(world, personId)!, role };
    });
    for (const { holder, role } of changes) changeRole(service, holder, role);
    return body;
  });

  api.delete('/RoleProgram/:id', ({ person, params }) => {
    const role = roleFor(person, idIn(params), Delete);
    if (holdersOf(role).length) refuse(400, 'Somebody still holds this role.');
    world.roles = world.roles.filter(other => other !== role);
    for (const request of world.joinRequests.filter(({ roleProgramId }) => roleProgramId === role.id)) {
      request.roleProgramId = rolesOf(world, role.programId).at(-1)!.id;
    }
    dropGroup(service, role.programId, role.groupId);
  });
};
