import { AccessFlag, PermissionSection as Section } from '../../../src/core/enums/access';
import type { RosterPerson } from '../../../src/people/roster/data/roster-person';
import { fullNameOf } from '../../data/people';
import { membershipIdOf, statusOf } from '../../data/person-records';
import { teamFor } from '../../data/rights';
import { everybodyOf, personById } from '../../data/world';
import { flag, listIn, read, record, whole } from '../../input';
import type { Area } from '../../service';
import type { Wire } from '../../wire';

export const roster: Area = (api, { world }) => {
  api.get('/Roster', ({ person: asker }) =>
    everybodyOf(world, teamFor(world, asker, Section.RosterModule).id).map((member): Wire<RosterPerson> => {
      const person = personById(world, member.personId)!;
      return {
        id: membershipIdOf(member),
        personId: person.id,
        name: fullNameOf(person),
        firstName: person.firstName,
        lastName: person.lastName,
        photo: person.photo,
        email: person.email || null,
        mobile: person.phoneNumber || null,
        status: statusOf(person, member),
        inRoster: member.inRoster,
      };
    }),
  );

  api.put('/Roster', ({ person, body }) => {
    const team = teamFor(world, person, Section.RosterModule, AccessFlag.Edit);
    const rows = listIn(body, record).map(row => read(row, { id: whole, inRoster: flag }));
    const ticks = new Map(rows.map(({ id, inRoster }) => [id, inRoster]));
    for (const member of everybodyOf(world, team.id)) {
      member.inRoster = ticks.get(membershipIdOf(member)) ?? member.inRoster;
    }
  });
};
