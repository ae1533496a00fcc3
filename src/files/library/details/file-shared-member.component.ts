import { UpperCasePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { SharedMember } from './shared-member';
import { AvatarInnerComponent } from '~/core/avatar/avatar-inner.component';
import { FileAccessLevel } from '~/core/enums/access';
import { GetLettersPipe } from '~/core/pipes/get-letters.pipe';

@Component({
  selector: 'zel-file-shared-member',
  imports: [AvatarInnerComponent, GetLettersPipe, TranslatePipe, UpperCasePipe],
  template: `
    @let name = member().name;
    <zel-avatar-inner
      aria-hidden="true"
      [initials]="name | getLetters | uppercase"
      [personId]="member().id"
      [photo]="member().photo"
      [showAvailabilityStatus]="!member().isGroup"
    />
    <span class="name" [title]="name ?? ''">{{ name }}</span>
    <span class="aside">{{ marker() | translate }}</span>
  `,
  styleUrl: './person-row.scss',
  styles: `
    :host {
      height: 48px;
    }

    .aside {
      margin-left: auto;
      text-align: end;
    }
  `,
  host: { role: 'listitem' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FileSharedMemberComponent {
  readonly member = input.required<SharedMember>();

  protected readonly marker = computed(() =>
    this.member().accessLevel === FileAccessLevel.Edit ? 'LIBRARY.SHARE.EDIT' : 'LIBRARY.SHARE.VISIBILITY',
  );
}
