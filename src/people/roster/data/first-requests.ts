import { FeatureKind } from '~/core/enums/features';
import { featureAccess } from '~/core/session/first-requests';

export const rosterPath = 'Roster';

export function rosterRequests() {
  return [featureAccess(FeatureKind.Roster), rosterPath];
}
