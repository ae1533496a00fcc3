import { RRule } from 'rrule';

/** Answers with nothing when the text is empty or no rule. */
export function tryParseRRule(text?: string | null): RRule | null {
  if (!text) return null;
  try {
    return RRule.fromString(text);
  } catch {
    return null;
  }
}
