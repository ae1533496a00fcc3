import type { TranslateService } from '@ngx-translate/core';
import { Language } from './language';
import { LocalStorageService } from '~/core/build/local-storage.service';

export class TranslationHelper {
  /** Shows the language that the person has chosen, English until then. */
  static initTranslate(translate: TranslateService) {
    const languages = Object.values(Language);
    translate.addLangs(languages);
    const chosen = languages.find(language => language === LocalStorageService.getLanguage()) ?? Language.English;
    const texts = translate.use(chosen);
    // English lends what is missing. Were it there first, a page in another language would flash up in English.
    texts.subscribe({ error: () => undefined }).add(() => translate.setFallbackLang(Language.English));
    return texts;
  }
}
