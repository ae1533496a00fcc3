import { isFound } from '~/core/helpers/name-search';
import type { JoinProgramRequest } from '~/core/models/join-program-request';
import type { Program } from '~/core/models/program';

/** What one tile of the teams page shows. */
export interface TeamTileItem {
  id: number;
  logo?: string;
  name: string;
  notificationsCount?: number;
  canRemove?: boolean;
  isProcessing?: boolean;
}

export interface PersonTeams {
  teams: Program[];
  processingTeams: Program[];
  requests: JoinProgramRequest[];
  userId: number | null;
}

/** The tiles whose names hold the term; a request for a team that shows already is left out. */
export function findTeamTiles({ teams, processingTeams, requests, userId }: PersonTeams, term: string) {
  const found = teams.filter(({ name }) => isFound(term, name));
  const foundIds = new Set(found.map(({ id }) => id));
  return {
    teams: found.map(({ id, logo, name, notificationsCount, isSystem, ownerId }): TeamTileItem => ({
      id,
      logo,
      name,
      notificationsCount,
      canRemove: !isSystem && !!userId && ownerId === userId,
    })),
    processing: processingTeams
      .filter(({ name }) => isFound(term, name))
      .map(({ id, logo, name }): TeamTileItem => ({ id, logo, name, isProcessing: true })),
    requests: requests.filter(({ programName, programId }) => isFound(term, programName) && !foundIds.has(programId)),
  };
}
