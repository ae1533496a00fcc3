import type { NamedEntity } from '~/core/models/named-entity';

/** A folder on the way from the top to the open one; the top itself has no id. */
export interface Breadcrumb extends Omit<NamedEntity, 'id'> {
  id: number | null;
}

interface Bar {
  width: number;
  /** Phones show the open folder alone. */
  isMobile: boolean;
  textWidth: (entry: Breadcrumb) => number;
}

/** On each side of a name. */
const padding = 16;
/** Of a folder above the open one, with its sides. */
const maxElementWidth = 150;
const iconWidth = 24;

/** The end of the path that fits into the bar, and its beginning for a menu. */
export function fitBreadcrumbs(path: readonly Breadcrumb[], { width, isMobile, textWidth }: Bar) {
  const nameWidth = (entry: Breadcrumb) => textWidth(entry) + 2 * padding;
  const rootWidth = (root: Breadcrumb) => nameWidth(root) + padding;
  const openWidth = (entry: Breadcrumb) => (entry.id === null ? rootWidth(entry) : nameWidth(entry) + iconWidth);
  const parentWidth = (entry: Breadcrumb) =>
    entry.id === null ? rootWidth(entry) : Math.min(nameWidth(entry), maxElementWidth) + iconWidth;

  let first = path.length - 1;
  let rest = isMobile ? 0 : width - openWidth(path[first]);
  while (first > 0 && rest > 0) {
    const reserve = first > 1 ? iconWidth + 2 * padding : 0;
    rest -= parentWidth(path[first - 1]);
    if (rest < reserve) break;
    first--;
  }
  return { menuItems: path.slice(0, first), displayedItems: path.slice(first) };
}
