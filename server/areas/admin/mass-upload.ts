import type { MassUploadParseResult } from '../../../src/admin/mass-upload/data/mass-upload-parse-result';
import { MassUploadEntryField as Field } from '../../../src/admin/mass-upload/data/mass-upload.enums';
import { AccessFlag, PermissionSection } from '../../../src/core/enums/access';
import { personByEmail } from '../../data/people';
import { staffAt, teamFor } from '../../data/rights';
import { membershipOf, rolesOf } from '../../data/world';
import { listIn, optional, read, record, text, whole } from '../../input';
import { found, refuse } from '../../refusal';
import type { Area } from '../../service';
import { readUpload } from '../../upload';
import type { Wire } from '../../wire';
import { readPerson } from '../people/details';
import { enrol, enterPerson } from './enrolment';
import { readRows } from './sheets';

const section = PermissionSection.TeamSettingsUsersSection;
const processingTime = 800;

const titles: [Field, RegExp][] = [
  [Field.firstName, /^(first|given)|^имя/i],
  [Field.middleName, /^middle|^отчество/i],
  [Field.lastName, /^(last|family|sur)|^фамилия/i],
  [Field.email, /mail|почта/i],
  [Field.addressLine2, /^(address|адрес).*2/i],
  [Field.addressLine1, /^(address|street|адрес)/i],
  [Field.city, /^(city|town|город)/i],
  [Field.stateProvidence, /^(state|province|регион)/i],
  [Field.zipCode, /^(zip|post|индекс)/i],
  [Field.mobilePhone, /phone|mobile|телефон/i],
  [Field.dateOfBirth, /birth|born|рождени/i],
  [Field.country, /^(country|страна)/i],
];

export const massUpload: Area = (api, service) => {
  const { world, hub } = service;

  api.post('/MassUpload/Users', async ({ person, body }): Promise<Wire<MassUploadParseResult>> => {
    teamFor(world, person, section, AccessFlag.Create);
    const { name, bytes } = readUpload(body).file;
    const rows = await readRows(name, bytes);
    const keys = proposeFields(rows[0] ?? []);
    return {
      headers: keys.map((key, index) => ({ index, key })),
      entries: rows.map(row => ({
        fields: row.map((entryFieldValue, index) => ({ index, entryField: keys[index], entryFieldValue })),
      })),
    };
  });

  /** All rows are checked before the first is taken. */
  api.post('/MassUploadUsers/InviteMultiUsers', ({ person: asker, body }) => {
    const team = teamFor(world, asker, section, AccessFlag.Create);
    const roles = rolesOf(world, team.id);
    const emails = new Set<string>();
    const rows = listIn(body, record).map(row => {
      const {
        role: roleId,
        mobilePhone,
        dateOfBirth,
      } = read(row, {
        role: whole,
        mobilePhone: optional(text),
        dateOfBirth: optional(text),
      });
      const sent = readPerson({ ...row, mobile: mobilePhone, dateOfBirth: nearestDayOf(dateOfBirth) });
      const email = sent.email?.trim().toLowerCase() ?? '';
      const known = personByEmail(world, email);
      if (emails.has(email)) refuse(400, `${email} is named twice.`);
      if (known && membershipOf(world, known.id, team.id)) refuse(400, `${email} is in the team already.`);
      if (email) emails.add(email);
      const role = roles.find(({ id }) => id === roleId);
      return { sent, known, role: found(role, 'This role no longer exists.') };
    });

    const added = rows.map(({ sent, known, role }) => ({ role, person: known ?? enterPerson(service, sent) }));
    for (const role of new Set(added.map(({ role }) => role))) {
      enrol(
        service,
        role,
        added.flatMap(row => (row.role === role ? [row.person] : [])),
      );
    }

    const started = added.map(({ role, person: { id, email, firstName, lastName } }) => ({
      personId: id,
      email,
      firstName,
      lastName,
      roleId: role.id,
    }));
    hub.send(staffAt(world, team.id), 'massUploadPersonStarted', started);
    const ids = started.map(({ personId }) => personId);
    setTimeout(() => hub.send(staffAt(world, team.id), 'massUploadPersonFinished', { ids }), processingTime).unref();
  });
};

/** By the first row's titles; each field at most once. */
function proposeFields(firstRow: string[]) {
  const free = new Map(titles);
  return firstRow.map(title => {
    const [field] = [...free].find(([, pattern]) => !title.includes('@') && pattern.test(title)) ?? [
      Field.ignoreColumn,
    ];
    free.delete(field);
    return field;
  });
}

/** The client sends its own midnight in UTC. */
function nearestDayOf(moment?: string | null) {
  const time = Date.parse(moment ?? '');
  return Number.isNaN(time) ? null : new Date(time + 12 * 3600 * 1000).toISOString().slice(0, 10);
}
