import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  afterNextRender,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { type ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { select } from '@ngxs/store';
import { type CaptchaApi, CaptchaScript } from './captcha-script';
import { BuildConfiguration } from '~/core/build/build-configuration';
import { LocalStorageService } from '~/core/build/local-storage.service';
import { Language } from '~/core/texts/language';
import { ThemeSelectors } from '~/core/theme/theme.selectors';
import { LoadFailureComponent } from '~/shared/load-failure/load-failure.component';

/** A form control whose value is the token of a solved captcha, and empty otherwise. */
@Component({
  selector: 'zel-captcha',
  imports: [LoadFailureComponent, TranslatePipe],
  template: `
    @if (hasFailed()) {
      <zel-load-failure (retry)="load()">{{ 'SELF_REGISTRATION.CAPTCHA_FAILED' | translate }}</zel-load-failure>
    }
    <div #widget></div>
  `,
  styles: `
    :host {
      display: block;
      min-height: 78px;
    }

    // The vendor's box has one size, 304 by 78, which is a little wider than the card.
    @media not (352px <= width < 600px) {
      div {
        zoom: 0.94;
      }
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: CaptchaComponent, multi: true }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CaptchaComponent implements ControlValueAccessor {
  private readonly script = inject(CaptchaScript);
  private readonly translate = inject(TranslateService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly isLightTheme = select(ThemeSelectors.isLightTheme);
  private readonly widget = viewChild.required<ElementRef<HTMLElement>>('widget');
  private onChange: (token: string) => void = () => {};
  private reset?: () => void;

  protected readonly hasFailed = signal(false);

  constructor() {
    afterNextRender(() => this.load());
  }

  writeValue(token: string | null) {
    if (!token) this.reset?.();
  }

  registerOnChange(callback: (token: string) => void) {
    this.onChange = callback;
  }

  registerOnTouched() {}

  protected async load() {
    this.hasFailed.set(false);
    try {
      const api = await this.script.load();
      if (!this.destroyRef.destroyed) this.render(api);
    } catch {
      this.hasFailed.set(true);
    }
  }

  private render(api: CaptchaApi) {
    const id = api.render(this.widget().nativeElement, {
      sitekey: BuildConfiguration.settings.captchaSiteKey,
      size: 'normal',
      type: 'image',
      theme: this.isLightTheme() ? 'light' : 'dark',
      hl: this.translate.getCurrentLang() ?? LocalStorageService.getLanguage() ?? Language.English,
      callback: token => this.onChange(token),
      'expired-callback': () => this.onChange(''),
      'error-callback': () => this.onChange(''),
    });
    this.reset = () => api.reset(id);
  }
}
