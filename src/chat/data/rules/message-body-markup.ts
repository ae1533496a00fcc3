import { HtmlTextHelper } from '~/core/helpers/html-text.helper';
import { MessageTextHelper, codeMarker } from '~/core/helpers/message-text.helper';
import type { CodeSnippet } from '~/core/models/code-snippet';

const giphyCommand = '/giphy ';

/** Ends a mention's placeholder, so that a digit typed after it is not taken for a part of the id. */
const endOfAnchor = '\0';

/** Whatever begins with "<": a whole mention, a bare line break, a line break with attributes, or something else. */
const markup =
  /(<span data-id="\d+" class="callout" contenteditable="false">[^<]*<\/span>|<\/?br ?\/?>)|(<\/?br[\s/][^<>]*>)|</gi;

/** The body as it is stored, from the HTML of an editable area: text, line breaks and mentions, and nothing else. */
export function prepareMessageBody(html: string | null | undefined) {
  const callouts = MessageTextHelper.extractCallouts(html);
  const fenced = [...callouts.values()].reduce(
    (text, span) => text.replaceAll(span, () => span + endOfAnchor),
    (html ?? '').replaceAll(endOfAnchor, ''),
  );
  const text = HtmlTextHelper.toText(MessageTextHelper.calloutsToAnchors(fenced, callouts));
  return MessageTextHelper.anchorsToSanitizedCallouts(text, callouts)!
    .replaceAll(endOfAnchor, '')
    .replace(markup, (_markup, allowed, lineBreak) => allowed ?? (lineBreak ? '<br>' : '&lt;'));
}

/** The `processedBody` of a message with these snippets. */
export function prepareCodePart(codes?: readonly CodeSnippet[] | null) {
  return codes?.length ? codeMarker + JSON.stringify(codes) : '';
}

/** What a "/giphy " command searches for. */
export function detectGiphy(body?: string | null) {
  return body?.startsWith(giphyCommand) ? body.slice(giphyCommand.length) : null;
}

/** The two fields that carry a position: for the map, and as a line to read. */
export function prepareLocation(latitude: number, longitude: number, address?: string | null) {
  const degrees = `${wholeDegrees(latitude, 'N', 'S')} ${wholeDegrees(longitude, 'E', 'W')}`;
  return {
    checkInData: JSON.stringify([latitude, longitude]),
    specialText: address ? `${degrees}, ${address}` : degrees,
  };
}

/** For a pattern that finds the text as it stands. */
export function escapeSpecificSymbols(text: string) {
  return text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
}

function wholeDegrees(degrees: number, positive: string, negative: string) {
  return `${Math.trunc(degrees)} ${degrees > 0 ? positive : negative}`;
}
