import { splitBreadcrumbsByWidth } from './split-breadcrumbs-by-width';

/** The names contain the width of their text: "b40" takes 40 px, or 96 px with its padding and arrow. */
const path = ['root60', 'a200', 'b40', 'c40'].map((name, index) => ({ id: index || null, name }));
const textWidth = ({ name }: { name: string }) => parseInt(name.replace(/\D/g, ''), 10);

it.each([
  ['room for the whole path', 474, 4],
  ['room for all folders except for the top one', 473, 3],
  ['room for a long name that is truncated to 150 px', 96 + 96 + 174 + 56, 3],
  ['room for a parent folder, but not for the menu', 96 + 96 + 55, 1],
  ['room for a parent folder and the menu', 96 + 96 + 56, 2],
  ['no room for the open folder, which is always shown', 10, 1],
])('breadcrumbs that don’t fit into the bar move into a menu (%s)', (_, width, count) => {
  const { displayedItems, menuItems } = splitBreadcrumbsByWidth(path, { width, isMobile: false, textWidth });
  expect(displayedItems).toEqual(path.slice(-count));
  expect(menuItems).toEqual(path.slice(0, -count));
});

it('the breadcrumbs show only the open folder on phones', () => {
  expect(splitBreadcrumbsByWidth(path, { width: 900, isMobile: true, textWidth }).displayedItems).toEqual([path[3]]);
});
