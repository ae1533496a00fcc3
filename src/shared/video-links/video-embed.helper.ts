import type { VideoEmbed } from './video-embed';
import { BuildConfiguration } from '~/core/build/build-configuration';

// Each part can be read in one way only: a long text that is no address costs no more than one that is.
const webAddress = /^https?:\/\/([a-z\d.-]+)(?::\d+)?(?:\/[\w/%.~+-]*)?(?:\?[\w;&%.~+=-]*)?(?:#[\w-]*)?$/i;
const hostName = /^(?:[a-z\d]+(?:-+[a-z\d]+)*(?:\.|$))+$/i;
const nameEnding = /[a-z\d.][a-z]{2}$/i;
const ipAddress = /^\d{1,3}(?:\.\d{1,3}){3}$/;

/** Turns links to the deployment's video service into players. */
export class VideoEmbedHelper {
  static isURL(text: string) {
    const host = webAddress.exec(text)?.[1];
    return !!host && (ipAddress.test(host) || (hostName.test(host) && nameEnding.test(host)));
  }

  /** Of "?a=1&b=2", a record. */
  static parseQuery(query: string): Record<string, string> {
    const parts = query.slice(1).split('&');
    return Object.fromEntries(
      parts.map(part => part.split('=')).map(([key, value = '']) => [decode(key), decode(value)]),
    );
  }

  /** Nothing for a text that is no link. */
  static convertMediaURLToVideoEmbed(link: string, width = '536', height = '402'): VideoEmbed | undefined {
    if (!this.isURL(link)) return undefined;
    const id = videoIdOf(link);
    if (!id) return { code: link, url: link };
    const src = playerAddress(id);
    return { code: playerMarkup(src, width, height), width, height, src, url: link };
  }

  /** A text that leads to no video comes back as it is, here and below. */
  static getMediaURLVideoPoster(link: string) {
    const id = videoIdOf(link);
    return id
      ? `${BuildConfiguration.settings.videoPosterOrigin}/vi/${encodeURIComponent(id)}/maxresdefault.jpg`
      : link;
  }

  /** With `hasApi` the page can steer the player. */
  static getMediaURLVideoEmbed(link: string, hasApi = false) {
    const id = videoIdOf(link);
    if (!id) return link;
    return playerAddress(id) + (hasApi ? `?enablejsapi=1&origin=${location.origin}` : '');
  }
}

function decode(text: string) {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

function videoIdOf(link: string) {
  const url = VideoEmbedHelper.isURL(link) && URL.canParse(link) ? new URL(link) : null;
  if (!url || !BuildConfiguration.settings.videoHosts.includes(url.host)) return undefined;
  return url.search ? VideoEmbedHelper.parseQuery(url.search)['v'] : decode(url.pathname.slice(1));
}

function playerAddress(id: string) {
  return `${BuildConfiguration.settings.videoPlayerOrigin}/embed/${encodeURIComponent(id)}`;
}

function playerMarkup(src: string, width: string, height: string) {
  const style = `width: ${pixels(width)}; height: ${pixels(height)}; display: inline-block;`;
  const frame = `<iframe width="${escape(width)}" height="${escape(height)}" src="${escape(src)}" frameborder="0" allowfullscreen></iframe>`;
  return `<div class="wrapper"><div class="video-wrapper" style="${escape(style)}">${frame}</div></div><p><br></p>`;
}

function pixels(size: string) {
  return size === 'auto' ? size : `${size}px`;
}

function escape(text: string) {
  return text.replace(/[&<>"]/g, character => `&#${character.charCodeAt(0)};`);
}
