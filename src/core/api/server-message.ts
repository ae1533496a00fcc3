import type { HttpErrorResponse } from '@angular/common/http';

/** What the server tells people about a failure: the reply's `message` or its text, if there is one. */
export function serverMessage({ status, error }: HttpErrorResponse): string | null {
  const text: unknown = error?.message ?? error;
  const isMeantForPeople = !!status && typeof text === 'string' && !!text.trim() && !isWebPage(text);
  return isMeantForPeople ? text : null;
}

/** Proxies answer with a page of their own. */
function isWebPage(text: string) {
  return /^\s*<(!doctype|html)/i.test(text);
}
