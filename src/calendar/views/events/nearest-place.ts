interface Place {
  left: number;
  top: number;
}

const directions = new Map([
  ['ArrowLeft', { x: -1, y: 0 }],
  ['ArrowRight', { x: 1, y: 0 }],
  ['ArrowUp', { x: 0, y: -1 }],
  ['ArrowDown', { x: 0, y: 1 }],
]);

/** How much rather an arrow leads straight on than aside. */
const straightness = 4;

/** Where an arrow key leads from one of the places; nowhere when none lies that way. */
export function nearestPlace(places: readonly Place[], from: number, key: string) {
  const way = directions.get(key);
  if (!way) return undefined;
  const distances = places.map(({ left, top }) => {
    const [x, y] = [left - places[from].left, top - places[from].top];
    const along = x * way.x + y * way.y;
    return along > 1 ? along + straightness * Math.abs(x * way.y + y * way.x) : Infinity;
  });
  const least = Math.min(...distances);
  return least < Infinity ? distances.indexOf(least) : undefined;
}
