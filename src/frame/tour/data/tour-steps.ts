import type { TourAnchor } from './tour-anchor';

/** Nothing is unseen before it is known what has been seen. Some steps wait for another one. */
export function unseenSteps(steps: readonly TourAnchor[], seen: readonly string[] | undefined) {
  const unseen = seen ? steps.filter(({ anchorName }) => !seen.includes(anchorName)) : [];
  return unseen.filter(({ after }) => !unseen.some(({ anchorName }) => anchorName === after));
}

/** The open step stays; after it comes the one that registered last. */
export function chooseStep(steps: readonly TourAnchor[], current: TourAnchor | undefined) {
  const present = steps.filter(isTargetAttached);
  return current && present.includes(current) ? current : present.at(-1);
}

function isTargetAttached({ anchorTarget }: TourAnchor) {
  return !!anchorTarget?.isConnected;
}
