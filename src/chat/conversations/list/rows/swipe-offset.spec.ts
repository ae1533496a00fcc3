import { shouldDeleteSwipedRow, getRowOffsetAfterSwipe, getRowOffsetDuringSwipe } from './swipe-offset';

const distances = [69, 70, 100, -69, -70, -200];

it('a swiped conversation moves half as fast as the finger once its buttons are fully visible', () => {
  expect(distances.map(distance => getRowOffsetDuringSwipe(distance))).toEqual([69, 70, 85, -69, -70, -170]);
});

it('swiping a conversation to the right by 70 pixels or more deletes it', () => {
  expect(distances.filter(distance => shouldDeleteSwipedRow(distance))).toEqual([70, 100]);
});

it('swiping a conversation to the left by 70 pixels or more keeps its buttons visible', () => {
  expect(distances.map(distance => getRowOffsetAfterSwipe(distance))).toEqual([0, 0, 0, 0, -140, -140]);
});
