interface TilePosition {
  left: number;
  top: number;
}

/**
 * Returns the index of the tile to which the key moves the focus, or null for other keys. The tiles are in rows,
 * ordered from left to right.
 */
export function findTileIndexToFocus(places: readonly TilePosition[], from: number, key: string): number | null {
  const { left, top } = places[from];
  switch (key) {
    case 'ArrowLeft':
      return Math.max(from - 1, 0);
    case 'ArrowRight':
      return Math.min(from + 1, places.length - 1);
    case 'ArrowUp':
      return findNearestTileInNextRow(places, from, place => top - place.top, left);
    case 'ArrowDown':
      return findNearestTileInNextRow(places, from, place => place.top - top, left);
    case 'Home':
      return 0;
    case 'End':
      return places.length - 1;
    default:
      return null;
  }
}

/**
 * Returns the index of a tile in the next row: the tile whose left edge is nearest to `left`. Returns `from` if there
 * is no next row.
 */
function findNearestTileInNextRow(
  places: readonly TilePosition[],
  from: number,
  getRowDistance: (place: TilePosition) => number,
  left: number,
) {
  const distanceToNextRow = Math.min(...places.map(getRowDistance).filter(distance => distance > 0));
  const tilesInNextRow = [...places.keys()].filter(index => getRowDistance(places[index]) === distanceToNextRow);
  if (!tilesInNextRow.length) return from;
  const getOffset = (index: number) => Math.abs(places[index].left - left);
  return tilesInNextRow.reduce((nearest, index) => (getOffset(index) < getOffset(nearest) ? index : nearest));
}
