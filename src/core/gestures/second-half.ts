/** Between two taps of a finger that belong together, in milliseconds and pixels. */
const longestPause = 500;
const farthest = 24;

/** Whether a click ends a double press that began with `first`. Browsers count a mouse's clicks, but not all count taps. */
export function isSecondHalf(click: MouseEvent & { pointerType?: string }, first: MouseEvent) {
  if (click.detail !== 1) return click.detail > first.detail;
  const distance = Math.hypot(click.clientX - first.clientX, click.clientY - first.clientY);
  // Older Safaris don't tell a finger from a mouse, and after a mouse's third click Chromium begins anew.
  const isCounted = click.pointerType === 'mouse' && first.detail < 3;
  return !isCounted && click.timeStamp - first.timeStamp < longestPause && distance < farthest;
}
