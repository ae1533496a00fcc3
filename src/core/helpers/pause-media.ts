/** Pauses all videos and sounds on the page. Calls continue, because they don't play in the page's own elements. */
export function pauseMedia() {
  document.querySelectorAll<HTMLMediaElement>('audio, video').forEach(player => player.pause());
}
