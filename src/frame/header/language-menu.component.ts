import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatMenu, MatMenuContent, MatMenuItem } from '@angular/material/menu';
import { TranslateService } from '@ngx-translate/core';
import { Failures } from '~/core/api/failures';
import { Language } from '~/core/texts/language';

/** The submenu in which people choose the client's language; each stands there under its own name. */
@Component({
  selector: 'zel-language-menu',
  imports: [MatIcon, MatMenu, MatMenuContent, MatMenuItem],
  template: `
    <mat-menu>
      <ng-template matMenuContent>
        @for (language of languages; track language.id) {
          @let isCurrent = language.id === current();
          <button
            mat-menu-item
            type="button"
            [id]="'language-menu-item-' + language.id"
            [attr.lang]="language.id"
            [attr.aria-current]="isCurrent || null"
            (click)="choose(language.id)"
          >
            <mat-icon>{{ isCurrent ? 'check' : '' }}</mat-icon>
            {{ language.name }}
          </button>
        }
      </ng-template>
    </mat-menu>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LanguageMenuComponent {
  private readonly translate = inject(TranslateService);
  private readonly failures = inject(Failures);

  readonly menu = viewChild.required(MatMenu);

  protected readonly current = this.translate.currentLang;
  protected readonly languages = [
    { id: Language.English, name: 'English' },
    { id: Language.Russian, name: 'Русский' },
  ];

  protected choose(language: Language) {
    this.translate
      .use(language)
      .pipe(this.failures.say('TOASTR_NOTIFICATION.GENERAL_ERROR', { keyWins: true }))
      .subscribe();
  }
}
