import { asksForDeletion, restingOffset, swipeOffset } from './swipe-offset';

it.each([
  [69, 69, false, 0],
  [70, 70, true, 0],
  [100, 85, true, 0],
  [-69, -69, false, 0],
  [-70, -70, false, -140],
  [-200, -170, false, -140],
])('dragged by %i a row stands at %i; let go, it deletes: %s, and rests at %i', (distance, ...outcome) => {
  expect([swipeOffset(distance), asksForDeletion(distance), restingOffset(distance)]).toEqual(outcome);
});
