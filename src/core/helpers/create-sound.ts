const formats = ['webm', 'mp3', 'ogg'];

/** One of assets/sounds/, in the first format that the platform can play. */
export function createSound(name: string, { loop }: { loop: boolean }) {
  const audio = new Audio();
  audio.loop = loop;
  for (const format of formats) {
    audio.append(Object.assign(document.createElement('source'), { src: `assets/sounds/${name}.${format}` }));
  }
  return audio;
}
