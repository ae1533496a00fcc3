import type { HttpErrorResponse } from '@angular/common/http';

/**
 * Returns the server's error message for the user. The body of a failed reply is either this text or a record with the
 * text as `message`.
 */
export function readServerErrorMessage({ status, error }: Partial<HttpErrorResponse>): string | null {
  const text: unknown = error?.message ?? error;
  // Without a status, no reply has arrived, so the text isn't from the server.
  return !!status && isNonBlankAndNoHtmlPage(text) ? text : null;
}

/**
 * Whether the body of a failed reply is an error message for the user. False for empty texts, records and HTML pages.
 */
export function isNonBlankAndNoHtmlPage(text: unknown): text is string {
  return typeof text === 'string' && text.trim() !== '' && !/^\s*<(!doctype|html)/i.test(text);
}
