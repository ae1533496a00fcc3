import type { CodeSnippet } from '../../../src/core/models/code-snippet';
import type { ExternalLinkModel } from '../../../src/core/models/external-link-model';
import type { Wire } from '../../wire';
import { samples } from '../sample-files';

const codeMarker = '[qvcode]';
const tag = /<[^>]*>/g;
const address = /https?:\/\/[^\s<>"[\]]*[^\s<>"[\].,;:!?)]/g;
const signs: Record<string, string> = { '&lt;': '<', '&gt;': '>', '&amp;': '&', '&nbsp;': ' ' };

export const mention = (id: number, name: string) =>
  `<span data-id="${id}" class="callout" contenteditable="false">@${name}</span>`;

/** The body of a note that people were added or removed. */
export const listOfPeople = (personIds: number[]) => personIds.join('&nbsp;');

/** Without tags, but "<" and ">" stay escaped: lists show it as markup. */
export const plainTextOf = (body: string | null) =>
  (body ?? '')
    .replace(/<br\s*\/?>/gi, '\n')
    .replace(tag, '')
    .replaceAll('&nbsp;', ' ');

export const textsBetweenTags = (body: string | null) =>
  (body ?? '').split(tag).map(text => text.replace(/&\w+;/g, entity => signs[entity] ?? ''));

export const toCodePart = (codes: CodeSnippet[]) => codeMarker + JSON.stringify(codes);

/** The snippets in what a client sends as `processedBody`; previews of links are the server's to make. */
export function codePartOf(processedBody?: string | null) {
  const start = processedBody?.indexOf(codeMarker) ?? -1;
  return start < 0 ? '' : processedBody!.slice(start);
}

export function previewsOfLinks(body: string | null) {
  const addresses = new Set(textsBetweenTags(body).flatMap(text => text.match(address) ?? []));
  return [...addresses]
    .filter(url => URL.canParse(url) && !/\.(png|jpe?g|gif)$/i.test(url))
    .map(url => `[extlink]${JSON.stringify(toPreview(url))}[/extlink]`)
    .join('');
}

/** Nothing is fetched: the preview is made of the address. One with "video" in it leads to the sample. */
function toPreview(url: string): Wire<ExternalLinkModel> {
  const { hostname, pathname } = new URL(url);
  const words = pathname.split('/').findLast(Boolean)?.replace(/[-_]+/g, ' ') ?? hostname;
  const title = words[0].toUpperCase() + words.slice(1);
  const isVideo = url.includes('video');
  return {
    url,
    originalUrl: url,
    title,
    pageTitle: hostname,
    description: `${title}: all that there is to know about it, kept up to date by ${hostname}.`,
    imageUrl: `/api/File/Preview/Video/Thumbnail/${samples.video.id}`,
    favicon: `/api/File/Preview/${samples.smallPicture.id}`,
    isVideo,
    videoUrl: isVideo ? `/api/File/Preview/Video/${samples.video.id}` : undefined,
    videoWidth: isVideo ? 640 : 0,
    videoHeight: isVideo ? 360 : 0,
  };
}
