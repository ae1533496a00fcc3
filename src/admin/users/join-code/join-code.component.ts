import { ChangeDetectionStrategy, Component, type OnDestroy, inject, input, output } from '@angular/core';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { JoinCodeSheetComponent } from './join-code-sheet.component';
import { ClipboardHelper } from '~/core/helpers/clipboard.helper';

@Component({
  selector: 'zel-join-code',
  imports: [MatIcon, MatIconButton, MatTooltip, TranslatePipe],
  templateUrl: './join-code.component.html',
  styleUrl: './join-code.component.scss',
  host: { role: 'group', 'aria-labelledby': 'join-code-label' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JoinCodeComponent implements OnDestroy {
  readonly code = input<string | null>();
  /** True while a new code is requested. The shown code can then be neither copied nor enlarged. */
  readonly isRenewing = input(false);
  readonly showRegenerateCode = input(false);
  readonly regenerateJoinCode = output();

  private readonly sheets = inject(MatBottomSheet);
  private readonly translate = inject(TranslateService);

  ngOnDestroy() {
    this.sheets.dismiss();
  }

  protected copyCode() {
    ClipboardHelper.copyToClipboard(this.code());
  }

  protected showCodeFullScreen() {
    JoinCodeSheetComponent.open(this.sheets, { code: this.code() }, this.translate.instant('JOIN_CODE.TEAM_CODE'));
  }
}
