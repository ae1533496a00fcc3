import { randomUUID } from 'node:crypto';
import type { PersonPreference } from '../../src/core/models/person-preference';
import type { UserProfile } from '../../src/core/models/user-profile';
import type { UserProfileProgram } from '../../src/core/models/user-profile-program';
import { removeMember } from '../changes';
import { toContact, type Person, type PersonDetails } from '../data/people';
import { now } from '../data/time';
import { contactIdsOf, teamsOf } from '../data/world';
import { flag, idIn, optional, read, text } from '../input';
import { found, refuse } from '../refusal';
import type { Area } from '../service';
import type { Wire } from '../wire';

const day = (value: unknown): value is string => text(value) && /^\d{4}-\d\d-\d\d$/.test(value);
const filled = (value: unknown): value is string => text(value) && !!value.trim();
const note = optional(text);

const profileFields = {
  firstName: filled,
  middleName: note,
  lastName: filled,
  email: filled,
  mobile: note,
  dateOfBirth: optional(day),
  addressLine1: note,
  city: note,
  stateProvidence: note,
  zipCode: note,
  country: note,
  photo: note,
};

export const profile: Area = (api, service) => {
  const { world, hub, sessions } = service;

  api.get('/UserProfile', ({ person }) => toProfile(person));

  api.put('/UserProfile', ({ person, body }) => {
    const sent = read(body, profileFields);
    const email = sent.email.trim().toLowerCase();
    if (world.people.some(other => other !== person && other.email === email)) {
      refuse(400, 'Another account already uses this email.');
    }
    person.firstName = sent.firstName.trim();
    person.lastName = sent.lastName.trim();
    person.email = email;
    person.phoneNumber = sent.mobile ?? '';
    person.photo = sent.photo || null;
    for (const name of Object.keys(person.details) as (keyof PersonDetails)[])
      person.details[name] = sent[name] || null;
    person.updateTime = now();
    hub.send(contactIdsOf(world, person.id), 'AddOrUpdateContacts', [toContact(world, person)]);
    return toProfile(person);
  });

  api.delete('/UserProfile/Leave/:id', ({ person, params }) => {
    const team = found(
      teamsOf(world, person.id).find(({ id }) => id === idIn(params)),
      'You’re not a member of this team.',
    );
    if (team.ownerId === person.id) refuse(400, 'An owner can’t leave the team. Hand it over first.');
    removeMember(service, person, team.id);
  });

  api.put('/Authorization/DeletePersonalAccount', ({ person }) => {
    if (world.teams.some(({ ownerId }) => ownerId === person.id)) {
      refuse(400, 'An owner’s account can’t be deleted. Hand over your teams first.');
    }
    // Nobody can sign in as the person any more, and name and address are free again.
    person.userName = person.email = person.password = randomUUID();
    person.isPermanentlyDeleted = true;
    world.joinRequests = world.joinRequests.filter(({ personId }) => personId !== person.id);
    person.currentProgramId = null;
    for (const { id } of teamsOf(world, person.id)) removeMember(service, person, id);
    sessions.close(({ personId }) => personId === person.id);
    hub.signOut(({ personId }) => personId === person.id);
  });

  api.get('/UserProfile/GetPrograms', ({ person }) =>
    teamsOf(world, person.id).map((team): Wire<UserProfileProgram> => {
      const member = world.members.find(({ programId, personId }) => programId === team.id && personId === person.id);
      const role = world.roles.find(({ id }) => id === member?.roleId);
      const { id, name, ownerId } = team;
      return { id, name, logo: team.logo, isOwner: ownerId === person.id, userRole: role?.name };
    }),
  );

  api.get('/PersonPreference', ({ person }): Wire<PersonPreference>[] =>
    world.preferences.filter(({ personId }) => personId === person.id),
  );

  api.post('/PersonPreference', ({ person, body }) => {
    const fields = { category: text, key: text, value: text, isPermanentlyDeleted: optional(flag) };
    const { category, key, value, isPermanentlyDeleted } = read(body, fields);
    const preference = {
      personId: person.id,
      category,
      key,
      value,
      isPermanentlyDeleted: isPermanentlyDeleted ?? false,
    };
    const isOther = (held: typeof preference) =>
      held.personId !== person.id || held.category !== category || held.key !== key;
    world.preferences = [...world.preferences.filter(isOther), preference];
    return preference;
  });
};

const toProfile = (person: Person): Wire<UserProfile> => ({
  ...person.details,
  id: person.id,
  userName: person.userName,
  firstName: person.firstName,
  lastName: person.lastName,
  email: person.email,
  mobile: person.phoneNumber,
  photo: person.photo,
});
