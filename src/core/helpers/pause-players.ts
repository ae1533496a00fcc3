/** Videos and sounds of the page. Those of calls play outside of it, and go on. */
export function pausePlayers() {
  document.querySelectorAll<HTMLMediaElement>('audio, video').forEach(player => player.pause());
}
