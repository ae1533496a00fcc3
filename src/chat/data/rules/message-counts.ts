import type { CodeSnippet } from '~/core/models/code-snippet';
import { SearchRequest } from '~/core/models/search-request';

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
