import { ValidationPatternConstants } from './validation-pattern-constants';

/** With its country code: any other than those of North America and Belarus. */
const foreign = /^\+(?!(?:1\d|375)\d{9}$)/;

export class PhoneFormatter {
  /** "+1 (555) 123-4567" or "+375 (29) 123-4567"; anything but a mobile number stays as typed. */
  static mobile<Text extends string | null>(text: Text) {
    if (!text || !ValidationPatternConstants.mobile.test(text)) return text;
    if (foreign.test(text.replace(/[^+\d]/g, ''))) return text;
    return text
      .replace(/\D/g, '')
      .replace(/^(?:80|375)?(25|29|33|44)(\d{3})(\d{4})$/, '+375 ($1) $2-$3')
      .replace(/^1?(\d{3})(\d{3})(\d{4})$/, '+1 ($1) $2-$3');
  }
}
