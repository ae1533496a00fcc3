import { FeatureKind } from '~/core/enums/features';
import type { MenuItem } from '~/core/models/menu-item';
import type { MenuLink } from '~/shared/external-links/external-links.selectors';

/** What stands in the menu itself, and what behind its button "More". */
export interface MenuBar {
  primaryMenuItems: MenuItem[];
  primaryMenuLinks: MenuLink[];
  moreMenuItems: MenuItem[];
  moreMenuLinks: MenuLink[];
}

export const buttonWidth = 75;

const menuItemsPriority = new Map([
  [FeatureKind.Chat, 1],
  [FeatureKind.Dashboard, 2],
  [FeatureKind.Calendar, 3],
  [FeatureKind.Library, 4],
  [FeatureKind.Quiz, 7],
  [FeatureKind.Roster, 8],
  [FeatureKind.PositionsBoard, 9],
]);

/** Lays out the phone's bar, which is `menuWidth` pixels wide. */
export function calculateMenuItems(items: MenuItem[], links: MenuLink[], menuWidth: number): MenuBar {
  const slots = countSlots(items.length + links.length, menuWidth);
  const sorted = sortMenuItemsByPriority(items);
  const shown = sorted.slice(0, slots);
  const moreMenuItems = sorted.slice(slots);
  return {
    primaryMenuItems: moveChatItemToMiddle(shown, moreMenuItems.length > 0),
    moreMenuItems,
    ...calculateExternalLinks(links, slots - shown.length),
  };
}

/** The button "More" takes a place of its own. */
function countSlots(wanted: number, menuWidth: number) {
  const slots = Math.floor(menuWidth / buttonWidth);
  return wanted > slots ? Math.max(slots - 1, 0) : slots;
}

/** Entries that are no features keep their order behind them. */
function sortMenuItemsByPriority(items: MenuItem[]) {
  const priority = ({ feature }: MenuItem) => menuItemsPriority.get(feature!) ?? Infinity;
  return items.toSorted((a, b) => priority(a) - priority(b));
}

function moveChatItemToMiddle(items: MenuItem[], hasMoreItems: boolean) {
  const chat = items.find(({ feature }) => feature === FeatureKind.Chat);
  if (!chat) return items;
  const others = items.filter(item => item !== chat);
  const middle = Math.floor((others.length + (hasMoreItems ? 1 : 0)) / 2);
  return others.toSpliced(middle, 0, chat);
}

function calculateExternalLinks(links: MenuLink[], slots: number) {
  return { primaryMenuLinks: links.slice(0, slots), moreMenuLinks: links.slice(slots) };
}
