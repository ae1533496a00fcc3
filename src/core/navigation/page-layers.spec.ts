import { TestBed } from '@angular/core/testing';
import { PageLayers } from './page-layers';

it('closes a panel before anything that is open in the page below it', () => {
  const layers = TestBed.inject(PageLayers);
  const panels = { isAny: () => true, closeTop: vi.fn() };
  layers.offer(panels);
  const closeDetails = vi.fn((event: Event) => event.preventDefault());
  document.addEventListener('keydown', closeDetails);
  layers.closeTop();
  document.removeEventListener('keydown', closeDetails);
  expect([panels.closeTop.mock.calls.length, closeDetails.mock.calls.length]).toEqual([1, 0]);
});
