import { UpperCasePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AvatarInnerComponent } from '~/core/avatar/avatar-inner.component';
import { GetLettersPipe } from '~/core/pipes/get-letters.pipe';
import { UnixDatePipe } from '~/core/pipes/unix-date.pipe';
import type { FileActivity } from '~/files/data/file-activity';

@Component({
  selector: 'zel-file-activity',
  imports: [AvatarInnerComponent, GetLettersPipe, TranslatePipe, UnixDatePipe, UpperCasePipe],
  template: `
    @let line = activity();
    <zel-avatar-inner
      aria-hidden="true"
      [initials]="line.personName | getLetters | uppercase"
      [personId]="line.personId"
      [photo]="line.personPhoto"
    />
    <div>
      <div class="deed">
        <span class="name" [title]="line.personName">
          {{ line.isCurrentUser ? ('FM.YOU' | translate) : line.personName }}
        </span>
        {{ 'FM.ACTIVITY_ACTION' | translate: { action: line.actionType } }}
      </div>
      <div class="aside">{{ line.changeDate | unixDate: 'MM-DD-YYYY h:mma' }}</div>
    </div>
  `,
  styleUrl: './person-row.scss',
  styles: `
    :host {
      min-height: 56px;
    }

    .deed {
      display: flex;
      flex-wrap: wrap;
      column-gap: 4px;
    }
  `,
  host: { role: 'listitem' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FileActivityComponent {
  readonly activity = input.required<FileActivity>();
}
