export const optionWidth = 70;
const deletePanel = optionWidth;
const pinAndMutePanel = 2 * optionWidth;

/** Where a row stands that was dragged so far to the right: beyond its options it moves at half the finger's speed. */
export function swipeOffset(distance: number) {
  const withinPanels = Math.min(Math.max(distance, -pinAndMutePanel), deletePanel);
  return withinPanels + (distance - withinPanels) / 2;
}

export function asksForDeletion(distance: number) {
  return distance >= deletePanel;
}

/** Where it stays when it is let go there. */
export function restingOffset(distance: number) {
  return distance <= -pinAndMutePanel / 2 ? -pinAndMutePanel : 0;
}
