import { type ResolveData, mapToResolve } from '@angular/router';
import { ProfileResolver } from '~/core/session/profile.resolver';
import { TeamsResolver } from '~/frame/guards/teams.resolver';

/**
 * Loads the signed-in user and the user's teams. Every page of the team settings and organisation settings needs them.
 */
export const sessionResolvers: ResolveData = {
  currentUser: mapToResolve(ProfileResolver),
  currentUserPrograms: mapToResolve(TeamsResolver),
};
