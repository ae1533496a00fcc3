import type { TourAnchor } from './tour-anchor';

/** Nothing is unseen before it is known what has been seen. */
export function unseenSteps(steps: readonly TourAnchor[], seen: readonly string[] | undefined) {
  return seen ? steps.filter(({ anchorName }) => !seen.includes(anchorName)) : [];
}

/** The open step stays; after it comes the one that registered last. */
export function chooseStep(steps: readonly TourAnchor[], current: TourAnchor | undefined) {
  const present = steps.filter(isTargetAttached);
  return current && present.includes(current) ? current : present.at(-1);
}

function isTargetAttached({ anchorTarget }: TourAnchor) {
  return !!anchorTarget?.isConnected;
}
