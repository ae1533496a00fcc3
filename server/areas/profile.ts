import type { Person } from '../../src/core/models/person';
import type { PersonPreference } from '../../src/core/models/person-preference';
import type { UserProfileProgram } from '../../src/core/models/user-profile-program';
import { photoOf } from '../data/people';
import { logoOf } from '../data/teams';
import { teamsOf } from '../data/world';
import { flag, optional, read, text } from '../input';
import type { Area } from '../service';
import type { Wire } from '../wire';

export const profile: Area = (api, { world }) => {
  api.get('/UserProfile', ({ person }): Wire<Person> => ({
    id: person.id,
    firstName: person.firstName,
    middleName: null,
    lastName: person.lastName,
    email: person.email,
    mobile: person.phoneNumber,
    dateOfBirth: null,
    addressLine1: null,
    city: null,
    stateProvidence: null,
    zipCode: null,
    country: null,
    photo: photoOf(person),
  }));

  api.get('/UserProfile/GetPrograms', ({ person }) =>
    teamsOf(world, person.id).map((team): Wire<UserProfileProgram> => {
      const member = world.members.find(({ programId, personId }) => programId === team.id && personId === person.id);
      const role = world.roles.find(({ id }) => id === member?.roleId);
      const { id, name, ownerId } = team;
      return { id, name, logo: logoOf(team), isOwner: ownerId === person.id, userRole: role?.name };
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
