import { calculateMenuItems } from './menu-bar';
import { FeatureKind } from '~/core/enums/features';
import { ExternalLink } from '~/core/models/external-link';
import { MenuItem } from '~/core/models/menu-item';

const { Chat, Dashboard, Calendar, Roster, PositionsBoard, Quiz, Library } = FeatureKind;
const all = [Chat, Dashboard, Calendar, Roster, PositionsBoard, Quiz, Library];
const five = [Chat, Dashboard, Calendar, Roster, Library];

// Columns: width of the menu bar; all features and the number of links; features and links in the bar; features and
// links in the “More” menu.
it.each([
  [360, all, 2, [Dashboard, Chat, Calendar], 0, [Library, Quiz, Roster, PositionsBoard], 2],
  [450, five, 2, [Dashboard, Calendar, Chat, Library, Roster], 0, [], 2],
  [600, five, 1, [Dashboard, Calendar, Chat, Library, Roster], 1, [], 0],
  [525, five, 3, [Dashboard, Calendar, Chat, Library, Roster], 1, [], 2],
  [390, all, 0, [Dashboard, Calendar, Chat, Library], 0, [Quiz, Roster, PositionsBoard], 0],
  [375, [Quiz, Dashboard], 0, [Dashboard, Quiz], 0, [], 0],
  [0, five, 1, [], 0, [Chat, Dashboard, Calendar, Library, Roster], 1],
])(
  'a phone’s menu bar moves the entries that don’t fit to its “More” menu (%i px)',
  (width, features, links, ...expected) => {
    const items = features.map(feature => new MenuItem({ feature, label: '' }));
    const externalLinks = Array.from({ length: links }, () =>
      Object.assign(new ExternalLink({}), { firstLine: '', secondLine: '' }),
    );
    const bar = calculateMenuItems(items, externalLinks, width);
    expect([
      bar.primaryMenuItems.map(({ feature }) => feature),
      bar.primaryMenuLinks.length,
      bar.moreMenuItems.map(({ feature }) => feature),
      bar.moreMenuLinks.length,
    ]).toEqual(expected);
  },
);

it('a phone’s menu doesn’t reorder the sections of the team settings by importance, unlike features', () => {
  const items = ['Details', 'Roles', 'Users'].map(label => new MenuItem({ label }));
  expect(calculateMenuItems(items, [], 300).primaryMenuItems).toEqual(items);
});
