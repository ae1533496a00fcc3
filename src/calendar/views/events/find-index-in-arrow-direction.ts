interface Position {
  left: number;
  top: number;
}

const directions = new Map([
  ['ArrowLeft', { x: -1, y: 0 }],
  ['ArrowRight', { x: 1, y: 0 }],
  ['ArrowUp', { x: 0, y: -1 }],
  ['ArrowDown', { x: 0, y: 1 }],
]);

/** Sideways distances count four times, so that an arrow key prefers an event straight ahead. */
const sidewaysWeight = 4;

/** Returns the index of the closest position in the direction of an arrow key, or undefined if there is none. */
export function findIndexInArrowDirection(positions: readonly Position[], currentIndex: number, arrowKey: string) {
  const direction = directions.get(arrowKey);
  if (!direction) return undefined;
  const distances = positions.map(({ left, top }) => {
    const [x, y] = [left - positions[currentIndex].left, top - positions[currentIndex].top];
    const forward = x * direction.x + y * direction.y;
    const sideways = Math.abs(x * direction.y + y * direction.x);
    return forward > 1 ? forward + sidewaysWeight * sideways : Infinity;
  });
  const shortest = Math.min(...distances);
  return shortest < Infinity ? distances.indexOf(shortest) : undefined;
}
