interface Place {
  left: number;
  top: number;
}

/** Which of the tiles a key leads to, if it leads anywhere; they stand in rows, from left to right. */
export function nextTile(places: readonly Place[], from: number, key: string): number | null {
  const { left, top } = places[from];
  switch (key) {
    case 'ArrowLeft':
      return Math.max(from - 1, 0);
    case 'ArrowRight':
      return Math.min(from + 1, places.length - 1);
    case 'ArrowUp':
      return nearest(places, from, place => top - place.top, left);
    case 'ArrowDown':
      return nearest(places, from, place => place.top - top, left);
    case 'Home':
      return 0;
    case 'End':
      return places.length - 1;
    default:
      return null;
  }
}

/** In the next row that way, the tile that begins nearest to the given edge. */
function nearest(places: readonly Place[], from: number, distance: (place: Place) => number, left: number) {
  const rows = places.map(distance).filter(rows => rows > 0);
  const next = Math.min(...rows);
  const candidates = places.flatMap((place, index) => (distance(place) === next ? [index] : []));
  const offset = (index: number) => Math.abs(places[index].left - left);
  return candidates.reduce((best, index) => (offset(index) < offset(best) ? index : best), candidates[0] ?? from);
}
