import type { CodeSnippet } from '~/core/models/code-snippet';
import { SearchRequest } from '~/core/models/search-request';

const toolbarHeight = 60;
const lowestMessageHeight = 34;
const mostVisibleMessages = 40;

/** Enough to fill the history twice. */
export function calculateMaxVisibleMessages(height?: number | null) {
  const room = height ?? Math.max(0, document.documentElement.clientHeight - toolbarHeight);
  return Math.min(2 * Math.floor(room / lowestMessageHeight), mostVisibleMessages);
}

export function getDefaultSavedMessagesSearchModel(limit = 20) {
  return new SearchRequest({ limit, skip: 0 });
}

export function getCodeCharactersCount(codes?: readonly CodeSnippet[] | null) {
  return (codes ?? []).reduce((sum, { content }) => sum + (content?.length ?? 0), 0);
}

export function getBodyCharactersCount(body?: string | null) {
  return body?.trim() ? body.length : 0;
}

export function detectOnlySpaces(body?: string | null) {
  return !!body && !body.trim();
}
