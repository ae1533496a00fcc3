import type { RoleProgramAccess } from '../../../src/admin/roles/data/role-program-access';
import { PermissionSection } from '../../../src/core/enums/access';
import type { Access } from '../../data/roles';
import { list, oneOf, optional, read, record, text, whole } from '../../input';
import { refuse } from '../../refusal';
import type { Wire } from '../../wire';

// What the roles of teams and of templates have in common.

export const readRoleName = (body: unknown) =>
  read(body, { name: optional(text) }).name?.trim() || refuse(400, 'A role needs a name.');

export function readAccess(sent: unknown): Access {
  const { feature, access } = read(sent, { feature: oneOf(PermissionSection), access: whole });
  return { feature, access };
}

export const readRole = (body: unknown) => ({
  name: readRoleName(body),
  accesses: read(body, { accesses: list(record) }).accesses.map(readAccess),
});

/** Sections that were not sent keep their rights. */
export const mergeAccesses = (held: Access[], sent: Access[]) => [
  ...held.filter(({ feature }) => !sent.some(access => access.feature === feature)),
  ...sent,
];

export const toAccessRecords = ({ id, accesses }: { id: number; accesses: Access[] }) =>
  accesses.map(({ feature, access }): Wire<RoleProgramAccess> => ({
    id: id * 100 + feature,
    roleProgramId: id,
    feature,
    access,
  }));
