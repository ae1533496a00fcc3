import { TestBed } from '@angular/core/testing';
import { PageLayers } from './page-layers';

it.each([
  ['a panel before anything that is open in the page below it', 'app-root', [1, 0]],
  ['no panel under a call that fills the page', 'app-root covered', [0, 1]],
])('closes %s', (_, className, expected) => {
  const root = document.body.appendChild(Object.assign(document.createElement('app-root'), { className }));
  onTestFinished(() => root.remove());
  const layers = TestBed.inject(PageLayers);
  const panels = { isAny: () => true, closeTop: vi.fn() };
  layers.offer(panels);
  const hearEscape = vi.fn((event: Event) => event.preventDefault());
  document.addEventListener('keydown', hearEscape);
  layers.closeTop();
  document.removeEventListener('keydown', hearEscape);
  expect([panels.closeTop.mock.calls.length, hearEscape.mock.calls.length]).toEqual(expected);
});
