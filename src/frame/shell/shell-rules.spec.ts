import { KeyboardGuess } from './keyboard-guess';
import { LocationHistory } from './location-history';
import { isInCurrentTeam } from './membership';
import { isMenuFolded } from './menu-folding';
import { pageTitle } from '~/notifications/page-title';
import { FeatureKind } from '~/core/enums/features';
import { CurrentUser } from '~/core/models/current-user';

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

it('takes a loss of more than 120 px for a keyboard, until the height is back', () => {
  const guess = new KeyboardGuess({ width: 390, height: 800 });
  expect(guess.resize({ width: 390, height: 680 })).toBeUndefined();
  expect(guess.resize({ width: 390, height: 559 })).toBe(true);
  expect(guess.resize({ width: 390, height: 680 })).toBe(false);
  expect(guess.resize({ width: 680, height: 390 })).toBeUndefined();
  expect(guess.resize({ width: 680, height: 200 })).toBe(true);
});

it('goes back page by page and then leaves the member area', () => {
  const history = new LocationHistory();
  history.add('/zel/calendar');
  history.add('/zel/calendar');
  expect([history.back(), history.back()]).toEqual(['/zel/dashboard', undefined]);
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
