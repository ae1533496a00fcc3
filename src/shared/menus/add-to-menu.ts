import type { MatMenu, MatMenuItem } from '@angular/material/menu';

/** For menus that open: the kit overlooks projected entries, and the arrow keys wouldn't reach them. */
export function addToMenu(menu: MatMenu, projected: readonly MatMenuItem[]) {
  const entries = menu._directDescendantItems;
  entries.reset([...menu._allItems, ...projected]);
  entries.notifyOnChanges();
}
