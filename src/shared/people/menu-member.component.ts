import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { AvatarInnerComponent } from '~/core/avatar/avatar-inner.component';
import type { Contact } from '~/core/models/contact';

/** A person in a menu. */
@Component({
  selector: 'menu-member',
  imports: [AvatarInnerComponent],
  template: `
    @if (member(); as member) {
      <div class="member-container">
        <zel-avatar-inner
          aria-hidden="true"
          [personId]="member.id"
          [photo]="member.photo"
          [initials]="member.initials"
          [showAvailabilityStatus]="false"
        />
        <span class="ellipsis">{{ member.name }}</span>
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      align-items: center;
      height: 100%;
      overflow: hidden;
    }

    .member-container {
      display: flex;
      align-items: center;
      gap: 8px;
      min-width: 0;
      padding: 0 16px;
    }

    zel-avatar-inner {
      flex: none;
    }

    .ellipsis {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuMemberComponent {
  readonly member = input<Pick<Contact, 'id' | 'photo' | 'initials' | 'name'> | null>(null);
}
