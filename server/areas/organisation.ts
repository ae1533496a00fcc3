import { isFound } from '../../src/core/helpers/name-search';
import type { ProgramLocation } from '../../src/core/models/program-location';
import type { ProgramSettings } from '../../src/teams/data/program-settings';
import type { AdminConfiguration } from '../../src/teams/org-settings/configuration/data/admin-configuration';
import type { ProgramListItem } from '../../src/teams/org-settings/programs/data/program-list-item';
import { addTeam, announceTeam, deleteTeam } from '../changes';
import { fullNameOf, type Person } from '../data/people';
import { allowAdmin } from '../data/rights';
import { readVenue, toLocation, toSettings } from '../data/team-settings';
import { systemProgram, type Team } from '../data/teams';
import { membersOf, personById, teamById } from '../data/world';
import { sendPdf, sendSpreadsheet, type Table } from '../documents';
import { filled, flag, idIn, list, optional, read, record, text, whole } from '../input';
import { allow, found } from '../refusal';
import { pageOf, readSearch, sorted } from '../search';
import type { Area } from '../service';
import type { Wire } from '../wire';

const pageSize = 40;

const statusOf = ({ isActive }: Team) => (isActive ? 'Active' : 'Inactive');

const toListItem = ({ id, name, isActive }: Team): Wire<ProgramListItem> => ({ id, name, isActive });

const toTable = (teams: Team[]): Table => ({
  title: 'Teams',
  columns: ['Name', 'Status'],
  rows: teams.map(team => [team.name, statusOf(team)]),
});

/** What administrators do to the whole organisation: its configuration, and every team. */
export const organisation: Area = (api, service) => {
  const { world } = service;

  const configuration = (): Wire<AdminConfiguration> => ({ id: 1, ...world.configuration });

  const teamFor = (person: Person, id: number) => {
    allowAdmin(person);
    return found(teamById(world, id), 'This team no longer exists.');
  };

  const searched = (person: Person, body: unknown) => {
    allowAdmin(person);
    const search = readSearch(body);
    const { statuses } = read(body, { statuses: optional(list(text)) });
    const teams = world.teams
      .filter(team => isFound(search.query, team.name))
      .filter(team => !statuses?.length || statuses.includes(statusOf(team)));
    return sorted(sorted(teams, readSearch({}), 'name'), search, 'name');
  };

  const deleteTeams = (person: Person, ids: number[]) => {
    const teams = ids.map(id => teamFor(person, id));
    allow(!teams.some(({ isSystem }) => isSystem), 'The system team can’t be deleted.');
    for (const team of teams) deleteTeam(service, team);
  };

  api.get('/AdminConfiguration', ({ person }) => {
    allowAdmin(person);
    return configuration();
  });

  api.put('/AdminConfiguration', ({ person, body }) => {
    allowAdmin(person);
    const { allowCreateProgram, allowSelfRegister } = read(body, { allowCreateProgram: flag, allowSelfRegister: flag });
    world.configuration = { allowCreateProgram, allowSelfRegister };
    return configuration();
  });

  api.post('/ProgramList/Search', ({ person, body }) =>
    pageOf(searched(person, body), { ...readSearch(body), limit: pageSize }).map(toListItem),
  );

  api.post('/ProgramList/Delete', ({ person, body }) => deleteTeams(person, read(body, { ids: list(whole) }).ids));

  api.post('/export/programs', ({ person, body }, reply) => sendSpreadsheet(reply, toTable(searched(person, body))));

  api.get('/AdminProgram/Print', ({ person }, reply) => sendPdf(reply, toTable(searched(person, {}))));

  api.get('/AdminProgram/GetSystemProgramId', ({ person }) => teamFor(person, systemProgram).id);

  api.get('/AdminProgram/Get/:id', ({ person, params }): Wire<ProgramSettings> => {
    allowAdmin(person);
    const id = idIn(params);
    return id ? toSettings(teamFor(person, id)) : { id, name: '', isActive: true };
  });

  api.get('/ProgramLocation/GetProgramLocation/:id', ({ person, params }): Wire<ProgramLocation> => {
    allowAdmin(person);
    const programId = idIn(params);
    return (programId && toLocation(teamFor(person, programId))) || { id: 0, programId };
  });

  api.post('/AdminProgram/Create', ({ person, body }) => {
    allowAdmin(person);
    const { templateId } = read(body, { templateId: whole });
    const template = found(
      world.templates.find(({ id, isActive }) => isActive && id === templateId),
      'This template is no longer offered.',
    );
    return toSettings(addTeam(service, template, { ...readProgram(body), ownerId: person.id }));
  });

  api.put('/AdminProgram/Update', ({ person, body }) => {
    const { id, templateId } = read(body, { id: whole, templateId: optional(whole) });
    const team = Object.assign(teamFor(person, id), readProgram(body), { templateId: templateId ?? null });
    announceTeam(service, team);
    return toSettings(team);
  });

  api.delete('/AdminProgram/Delete/:id', ({ person, params }) => deleteTeams(person, [idIn(params)]));

  api.get('/AdminProgram/DownloadById/:id', ({ person, params }, reply) => {
    const team = teamFor(person, idIn(params));
    const owner = personById(world, team.ownerId);
    const rows = [
      ['Status', statusOf(team)],
      ['Owner', owner && fullNameOf(owner)],
      ['Members', String(membersOf(world, team.id).length)],
      ['Template', world.templates.find(({ id }) => id === team.templateId)?.name],
      [
        'Home venue',
        Object.values(team.venue ?? {})
          .filter(Boolean)
          .join(', '),
      ],
    ];
    return sendPdf(reply, { title: team.name, rows });
  });
};

function readProgram(body: unknown) {
  const sent = read(body, { name: filled, isActive: flag, largeLogo: optional(text), programLocation: record });
  const { isActive, largeLogo, programLocation } = sent;
  return { name: sent.name.trim(), isActive, logo: largeLogo || null, venue: readVenue(programLocation) };
}
