import { type ResolveData, mapToResolve } from '@angular/router';
import { ProfileResolver } from '~/core/session/profile.resolver';
import { TeamsResolver } from '~/frame/guards/teams.resolver';

/** What every page of the two settings areas is handed. */
export const sessionResolvers: ResolveData = {
  currentUser: mapToResolve(ProfileResolver),
  currentUserPrograms: mapToResolve(TeamsResolver),
};
