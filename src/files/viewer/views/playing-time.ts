/** "1:05 / 3:20"; a stream whose length is unknown has only the first half. */
export function playingTime(current: number, duration: number) {
  return [current, duration].filter(Number.isFinite).map(minutesAndSeconds).join(' / ');
}

/** In whole percents. The player rounds its times: a place that was just sought must not read as the one before. */
export function playedPart(current: number, duration: number) {
  return Math.floor((100 * current) / duration + 0.01) || 0;
}

function minutesAndSeconds(seconds: number) {
  return `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`;
}
