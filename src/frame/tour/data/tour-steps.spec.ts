import type { TourAnchor } from './tour-anchor';
import { chooseStep, unseenSteps } from './tour-steps';

const onPage = document.body.appendChild(document.createElement('a'));
const gone = document.createElement('a');
const step = (anchorName: string, anchorTarget = onPage) => ({ anchorName, anchorTarget }) as unknown as TourAnchor;
const header = step('header');
const shell = step('shell');
const removed = step('removed', gone);

it.each([
  ['the one that registered last', [header, shell], undefined, shell],
  ['the open one, whatever registers', [header, shell], header, header],
  ['another one when the open one is done', [header], shell, header],
  ['none whose element has left the page', [header, removed], undefined, header],
  ['another one when the open one has left the page', [header, removed], removed, header],
  ['nothing without a step', [], shell, undefined],
])('chooses %s', (_, steps, current, expected) => {
  expect(chooseStep(steps, current)).toBe(expected);
});

it('knows no unseen step before it knows the seen ones', () => {
  expect(unseenSteps([header, shell], undefined)).toEqual([]);
  expect(unseenSteps([header, shell, step('shell')], ['shell'])).toEqual([header]);
});

it('keeps a step back until the one before it has been seen', () => {
  const menu = { ...step('menu'), after: 'shell' };
  expect(unseenSteps([shell, menu], [])).toEqual([shell]);
  expect(unseenSteps([shell, menu], ['shell'])).toEqual([menu]);
});
