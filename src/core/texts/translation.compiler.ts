import { Injectable } from '@angular/core';
import { type InterpolatableTranslationObject, TranslateCompiler, type TranslationObject } from '@ngx-translate/core';
import { type MessageParams, compileMessage } from './message-format';

type Texts = string | { [key: string]: Texts };

/** Texts may hold parameters, choices and plurals: "{count, plural, one {# day} other {# days}}". */
@Injectable()
export class TranslationCompiler extends TranslateCompiler {
  compile(text: string, language: string) {
    return text.includes('{') ? parsedOnDemand(text, language) : text;
  }

  compileTranslations(texts: TranslationObject, language: string): InterpolatableTranslationObject {
    const compile = (value: Texts): unknown =>
      typeof value === 'string'
        ? this.compile(value, language)
        : Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, compile(inner)]));
    return compile(texts as Texts) as InterpolatableTranslationObject;
  }
}

/** A text that can't be read, or lacks a parameter, shows as it is written. */
function parsedOnDemand(text: string, language: string) {
  let format: ReturnType<typeof compileMessage> | undefined;
  return (params: MessageParams = {}) => {
    try {
      format ??= compileMessage(text, language);
      return format(params);
    } catch {
      return text;
    }
  };
}
