import type { HttpErrorResponse } from '@angular/common/http';

/** What the server tells people about a failure: the reply's `message` or its text, if there is one. */
export function serverMessage({ status, error }: Partial<HttpErrorResponse>): string | null {
  const text: unknown = error?.message ?? error;
  return !!status && isMeantForPeople(text) ? text : null;
}

/** The body of a failed reply may also be empty, a record, or a proxy's whole page. */
export function isMeantForPeople(text: unknown): text is string {
  return typeof text === 'string' && text.trim() !== '' && !/^\s*<(!doctype|html)/i.test(text);
}
