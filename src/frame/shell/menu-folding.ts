import { FeatureKind } from '~/core/enums/features';

/** Segment after the feature's own that names its main list. */
const mainLists = new Map([
  [FeatureKind.Quiz, ['board', 'complete', 'administrative']],
  [FeatureKind.PositionsBoard, ['board']],
]);

/** Inner pages of some features need the whole of a narrow screen. */
export function isMenuFolded(url: string, feature: FeatureKind, isMobile: boolean) {
  const lists = mainLists.get(feature);
  const page = url.split(/[/?#]/)[3];
  return isMobile && !!lists && !!page && !lists.includes(page);
}
