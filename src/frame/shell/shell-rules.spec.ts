import { isInCurrentTeam } from './data/membership';
import { KeyboardGuess } from './keyboard-guess';
import { isMenuFolded } from './menu-folding';
import { FeatureKind } from '~/core/enums/features';
import { CurrentUser } from '~/core/models/current-user';
import { LocationHistory } from '~/core/navigation/location-history';
import { pageTitle } from '~/notifications/page-title';

it.each([
  ['/zel/quiz', FeatureKind.Quiz, false],
  ['/zel/quiz/board', FeatureKind.Quiz, false],
  ['/zel/quiz/passing/5', FeatureKind.Quiz, true],
  ['/zel/positions-board/edit/3', FeatureKind.PositionsBoard, true],
  ['/zel/calendar/event/3', FeatureKind.Calendar, false],
])('on a narrow screen %s folds the menus: %#', (url, feature, isFolded) => {
  expect(isMenuFolded(url, feature, true)).toBe(isFolded);
  expect(isMenuFolded(url, feature, false)).toBe(false);
});

it.each([
  ['more than 120 px are lost', [390, 679], [390, 500], [true, true]],
  ['a little is lost, and then more', [390, 680], [390, 559], [false, true]],
  ['the height is back', [390, 500], [390, 800], [true, false]],
  ['the browser’s own bars have gone meanwhile', [390, 500], [390, 856], [true, false]],
  ['the phone is turned', [800, 390], [800, 200], [false, true]],
  ['the phone is turned while it shows', [390, 500], [800, 390], [true, false]],
])('sees in a window of 390 by 800 whether the keyboard shows when %s', (_, first, second, expected) => {
  const guess = new KeyboardGuess({ width: 390, height: 800 });
  expect([first, second].map(([width, height]) => guess.isShown({ width, height }))).toEqual(expected);
});

it('knows the way back past whatever was replaced, also after a page load, but not into another team', () => {
  const history = new LocationHistory(() => 'team 1');
  history.add('/zel/calendar');
  history.add('/zel/calendar');
  expect(history.previous).toBe('/zel/dashboard');
  history.add('/zel/quiz');
  history.add('/zel/quiz/board', 1);
  expect(history.previous).toBe('/zel/calendar');
  expect(new LocationHistory(() => 'team 1').previous).toBe('/zel/calendar');
  expect(new LocationHistory(() => 'team 2').previous).toBeUndefined();
  history.add('/zel/calendar', 1);
  expect(history.previous).toBe('/zel/dashboard');
});

it.each([
  [{ currentProgramId: 2, programIds: [1, 2] }, true],
  [{ currentProgramId: 3, programIds: [1, 2] }, false],
  [{ currentProgramId: 3, programIds: [], isAdmin: true }, true],
  [{ currentProgramId: null, programIds: [1], isAdmin: true }, false],
])('%j is in the current team: %s', (user, isMember) => {
  expect(isInCurrentTeam(new CurrentUser(user))).toBe(isMember);
});

it('puts what waits before the name', () => {
  expect([0, 3, 150].map(count => pageTitle(count, 'Orvane'))).toEqual(['Orvane', '(3) Orvane', '(99+) Orvane']);
});
