import type { FeatureKind } from '~/core/enums/features';

export const timeZonesPath = 'TimeZone';

/** Tells whether the person may open a feature of the current team. */
export function featureAccess(feature: FeatureKind) {
  return `Features/${feature}`;
}
