const toolbarHeight = 60;
const lowestMessageHeight = 34;
const mostVisibleMessages = 40;

/** Enough to fill the history twice. */
export function calculateMaxVisibleMessages(height?: number | null) {
  const room = height ?? Math.max(0, document.documentElement.clientHeight - toolbarHeight);
  return Math.min(2 * Math.floor(room / lowestMessageHeight), mostVisibleMessages);
}
