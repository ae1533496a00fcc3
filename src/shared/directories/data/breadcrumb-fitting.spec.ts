import { fitBreadcrumbs } from './breadcrumb-fitting';

/** Each is as wide as its name says: "b40" takes 40 px, with its sides and the arrow before it 96. */
const path = ['root60', 'a200', 'b40', 'c40'].map((name, index) => ({ id: index || null, name }));
const textWidth = ({ name }: { name: string }) => parseInt(name.replace(/\D/g, ''), 10);

it.each([
  ['everything', 474, 4],
  ['all but the top', 473, 3],
  ['a long name cut to 150 px, with room for the menu', 96 + 96 + 174 + 56, 3],
  ['no parent without room for the menu', 96 + 96 + 55, 1],
  ['a parent with room for the menu', 96 + 96 + 56, 2],
  ['the open folder, however narrow', 10, 1],
])('shows %s', (_, width, count) => {
  const { displayedItems, menuItems } = fitBreadcrumbs(path, { width, isMobile: false, textWidth });
  expect(displayedItems).toEqual(path.slice(-count));
  expect(menuItems).toEqual(path.slice(0, -count));
});

it('shows phones the open folder alone', () => {
  expect(fitBreadcrumbs(path, { width: 900, isMobile: true, textWidth }).displayedItems).toEqual([path[3]]);
});
