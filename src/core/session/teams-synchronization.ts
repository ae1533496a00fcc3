import { Program } from '~/core/models/program';
import type { SynchronizationData } from '~/core/models/synchronization-data';

interface Membership {
  teamIds: number[];
  currentTeamId: number | null;
}

/** Merges what the server reports after an absence; what it says about the person goes before what is known. */
export function synchronizeTeams(held: Program[], data: SynchronizationData, known: Membership) {
  const person = data.authorizedPerson?.[0];
  const personIds = person?.programIds ?? known.teamIds;
  const currentId = person ? person.currentProgramId : known.currentTeamId;
  const heldById = new Map(held.map(team => [team.id, team]));
  const removedIds = [...heldById.keys()].filter(id => !personIds.includes(id)).concat(data.removeProgramIds ?? []);
  const updates = data.programs ?? [];
  const replacedIds = new Set([...removedIds, ...updates.map(({ id }) => id)]);
  return {
    teams: [
      ...held.filter(({ id }) => !replacedIds.has(id)),
      ...updates
        .filter(({ id, isPermanentlyDeleted }) => personIds.includes(id) && !isPermanentlyDeleted)
        .map(team => keepOwnFields(team, heldById.get(team.id))),
    ],
    newIds: personIds.filter(id => !heldById.has(id)),
    /** Their own record, when it comes along, leads members out by itself, but not administrators. */
    isCurrentTeamLost: (!person || person.isAdmin) && removedIds.some(id => id === currentId),
  };
}

/** A synchronised record lacks them. */
function keepOwnFields(team: Program, held?: Program) {
  return new Program(held ? { ...team, notificationsCount: held.notificationsCount, ownerId: held.ownerId } : team);
}
