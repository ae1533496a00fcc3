import { nextTile } from './data/tile-keys';

const tilesOf = (grid: HTMLElement) => [...grid.querySelectorAll<HTMLElement>('.board-tile')];

/** Arrow keys walk from tile to tile, Enter opens one, and Space chooses it as a click with Ctrl does. */
export function useTileKey(grid: HTMLElement, event: KeyboardEvent) {
  const tiles = tilesOf(grid);
  const from = tiles.indexOf(event.target as HTMLElement);
  if (from < 0) return;
  const { key, shiftKey } = event;
  if (key === 'Enter') press(tiles[from], 'dblclick');
  else if (key === ' ') press(tiles[from], 'click', { shiftKey, ctrlKey: !shiftKey });
  else if (key.startsWith('Arrow')) tiles[nextTile(tiles.map(placeOf), from, key)].focus();
  else return;
  event.preventDefault();
}

/** Of all tiles only the last one used is a stop for the Tab key. */
export function keepOneTabStop(grid: HTMLElement, focused?: EventTarget | null) {
  const tiles = tilesOf(grid);
  const stop = tiles.find(tile => tile === focused) ?? tiles.find(tile => tile.tabIndex === 0) ?? tiles[0];
  for (const tile of tiles) tile.tabIndex = tile === stop ? 0 : -1;
}

function press(tile: HTMLElement, type: string, keys?: MouseEventInit) {
  tile.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, ...keys }));
}

function placeOf(tile: HTMLElement) {
  const { left, top } = tile.getBoundingClientRect();
  return { left, top };
}
