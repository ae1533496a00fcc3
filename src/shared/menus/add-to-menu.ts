import type { MatMenu, MatMenuItem } from '@angular/material/menu';

/** For menus that open: the kit overlooks projected entries, and the arrow keys wouldn't reach them. */
export function addToMenu(menu: MatMenu, projected: readonly MatMenuItem[]) {
  setEntries(menu, [...menu._allItems, ...projected]);
}

/** For an entry that comes by itself, after those that are there. */
export function joinMenu(menu: MatMenu, entry: MatMenuItem) {
  setEntries(menu, [...menu._directDescendantItems, entry]);
}

function setEntries({ _directDescendantItems: entries }: MatMenu, items: MatMenuItem[]) {
  entries.reset(items);
  entries.notifyOnChanges();
}
