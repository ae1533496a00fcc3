import type { RoleListItem } from '../../src/admin/roles/data/role-list-item';
import type { RoleProgram } from '../../src/admin/roles/data/role-program';
import type { Person } from '../data/people';
import { allowAdmin } from '../data/rights';
import { nextTemplateRoleId, type TemplateRole } from '../data/templates';
import { idIn, read, whole } from '../input';
import { found } from '../refusal';
import type { Area } from '../service';
import type { Wire } from '../wire';
import { mergeAccesses, readRole, readRoleName, toAccessRecords } from './admin/role-records';

const toListItem = ({ id, name }: TemplateRole): Wire<RoleListItem> => ({ id, name, count: 0 });

const toRole = (role: TemplateRole): Wire<RoleProgram> => ({ ...toListItem(role), accesses: toAccessRecords(role) });

export const templateRoles: Area = (api, { world }) => {
  const roleFor = (person: Person, id: number) => {
    allowAdmin(person);
    return found(
      world.templateRoles.find(role => role.id === id),
      'This role no longer exists.',
    );
  };

  const add = (draft: Omit<TemplateRole, 'id'>) => {
    const role = { ...structuredClone(draft), id: nextTemplateRoleId(world) };
    world.templateRoles.push(role);
    return role;
  };

  api.get('/RoleTemplateList/:id', ({ person, params }) => {
    allowAdmin(person);
    return world.templateRoles.filter(({ templateId }) => templateId === idIn(params)).map(toListItem);
  });

  api.get('/RoleTemplate/:id', ({ person, params }) => toRole(roleFor(person, idIn(params))));

  api.get('/RoleTemplateAccessList/:id', ({ person, params }) => toAccessRecords(roleFor(person, idIn(params))));

  api.post('/RoleTemplate/Create', ({ person, body }) => {
    allowAdmin(person);
    const { templateId } = read(body, { templateId: whole });
    found(
      world.templates.find(({ id }) => id === templateId),
      'This template no longer exists.',
    );
    return toRole(add({ ...readRole(body), templateId }));
  });

  api.post('/RoleTemplate/Duplicate', ({ person, body }) =>
    toListItem(add({ ...roleFor(person, read(body, { id: whole }).id), name: readRoleName(body) })),
  );

  api.put('/RoleTemplate', ({ person, body }) => {
    const role = roleFor(person, read(body, { id: whole }).id);
    const { name, accesses } = readRole(body);
    return toRole(Object.assign(role, { name, accesses: mergeAccesses(role.accesses, accesses) }));
  });

  api.delete('/RoleTemplate/:id', ({ person, params }) => {
    const role = roleFor(person, idIn(params));
    world.templateRoles = world.templateRoles.filter(other => other !== role);
  });
};
