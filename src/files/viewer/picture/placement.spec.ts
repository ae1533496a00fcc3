import {
  createCentredPlacement,
  getFitToPageZoomRatio,
  keepImageInFrame,
  getSwipeOutEventName,
  zoomAtPoint,
} from './placement';

const frame = { width: 400, height: 400 };
const measures = { frame, picture: { width: 360, height: 100 } };

it.each([
  ['too far to the right', 2, 50, { moveX: -40, moveY: -200 }],
  ['too far to the left', 2, -900, { moveX: -360, moveY: -200 }],
  ['to a position in between', 2, -123, { moveX: -123, moveY: -200 }],
  ['although the image fits into the frame', 0.5, -123, { moveX: 100, moveY: 100 }],
])('the movement of an image is limited by the edges of its frame (%s)', (_, scale, move, expected) => {
  expect(keepImageInFrame({ scale, moveX: move, moveY: move }, measures)).toEqual({ scale, ...expected });
});

it('zooming an image keeps the point between the user’s fingers in place', () => {
  expect(zoomAtPoint(createCentredPlacement(2, frame), 4, { x: 100, y: 200 })).toEqual({
    scale: 4,
    moveX: -500,
    moveY: -600,
  });
});

it.each([
  ['beyond its left edge', 1, 'swipedOutRight'],
  ['to its left edge', 0, undefined],
  ['to its right edge', -400, undefined],
  ['beyond its right edge', -401, 'swipedOutLeft'],
])('dragging a zoomed image counts as a swipe only beyond the edge of the image (%s)', (_, moveX, event) => {
  expect(getSwipeOutEventName({ scale: 2, moveX, moveY: 0 }, frame)).toBe(event);
});

it.each([
  ['a wide image', { width: 704, height: 100 }, 0.5],
  ['a tall image', { width: 704, height: 1408 }, 0.25],
])('an image is scaled so that it fits the screen with a margin (%s)', (_, picture, ratio) => {
  expect(getFitToPageZoomRatio(picture, frame, 24)).toBe(ratio);
});
