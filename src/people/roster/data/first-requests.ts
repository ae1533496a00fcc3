import { FeatureKind } from '~/core/enums/features';
import { getAccessCheckPath } from '~/core/session/first-requests';

export const rosterPath = 'Roster';

export function getRosterPreloadPaths() {
  return [getAccessCheckPath(FeatureKind.Roster), rosterPath];
}
