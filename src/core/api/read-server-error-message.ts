import type { HttpErrorResponse } from '@angular/common/http';

/**
 * Returns the server's error message for the user. It is either the whole body of the reply, or the body's field
 * `message`.
 */
export function readServerErrorMessage({ status, error }: Partial<HttpErrorResponse>): string | null {
  const text: unknown = error?.message ?? error;
  // Without a status, no reply has arrived, so the text isn't from the server.
  return !!status && isNonBlankAndNoHtmlPage(text) ? text : null;
}

/**
 * Whether the body of a failed reply is an error message for the user. False for empty texts, objects and HTML pages.
 */
export function isNonBlankAndNoHtmlPage(text: unknown): text is string {
  return typeof text === 'string' && text.trim() !== '' && !/^\s*<(!doctype|html)/i.test(text);
}
