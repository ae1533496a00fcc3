import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { FirstFocusDirective } from '~/accounts/page-form/first-focus.directive';
import { AppConstants } from '~/core/build/app-constants';
import { BuildConfiguration } from '~/core/build/build-configuration';
import { OutsideLinksDirective } from '~/core/sanitiser/outside-links.directive';

@Component({
  selector: 'congratulation',
  imports: [FirstFocusDirective, MatButton, OutsideLinksDirective, RouterLink, TranslatePipe],
  template: `
    <h3 zelFirstFocus class="good-news" tabindex="-1">{{ 'REGISTRATION.CONGRATULATIONS' | translate }}</h3>
    <p>
      {{ 'USERS.EMAIL' | translate }}:
      <b>{{ email() }}</b>
    </p>
    <p zelOutsideLinks>
      {{ 'REGISTRATION.GOTO' | translate }}
      <a [href]="url">{{ shortUrl }}</a>
    </p>
    <span class="spacer"></span>
    <a matButton="filled" id="congratulation-login-btn" routerLink="/login" [state]="{ email: email() }">
      {{ 'REGISTRATION.LOGIN' | translate }}
    </a>
  `,
  styles: `
    p a {
      color: var(--accent);
      text-decoration: underline;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CongratulationComponent {
  readonly email = input.required<string>();

  protected readonly url = BuildConfiguration.settings.url || AppConstants.appUrl;
  protected readonly shortUrl = BuildConfiguration.settings.shortUrl || this.url.replace(/^\w+:\/\//, '');
}
