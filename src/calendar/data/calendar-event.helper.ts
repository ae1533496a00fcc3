import { RRule } from 'rrule';

export class CalendarEventHelper {
  /** Answers with nothing when the text is empty or no rule. */
  static tryParseRRule(text?: string | null): RRule | null {
    if (!text) return null;
    try {
      return RRule.fromString(text);
    } catch {
      return null;
    }
  }
}
