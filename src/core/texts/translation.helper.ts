import type { TranslateService } from '@ngx-translate/core';
import { Language } from './language';
import { LocalStorageService } from '~/core/build/local-storage.service';

export class TranslationHelper {
  /** Shows the language that the person has chosen, English until then. */
  static initTranslate(translate: TranslateService) {
    const languages = Object.values(Language);
    translate.addLangs(languages);
    translate.setFallbackLang(Language.English);
    return translate.use(
      languages.find(language => language === LocalStorageService.getLanguage()) ?? Language.English,
    );
  }
}
