import { CdkFixedSizeVirtualScroll, CdkVirtualForOf, CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { select } from '@ngxs/store';
import type { GroupWithMembers } from './data/group-memberships';
import { AvatarInnerComponent } from '~/core/avatar/avatar-inner.component';
import { GetLettersPipe } from '~/core/pipes/get-letters.pipe';
import { AuthSelectors } from '~/core/session/auth.selectors';
import { PanelHeadComponent } from '~/people/user-sections/panel-head.component';

@Component({
  selector: 'zel-group-info',
  imports: [
    AvatarInnerComponent,
    CdkFixedSizeVirtualScroll,
    CdkVirtualForOf,
    CdkVirtualScrollViewport,
    GetLettersPipe,
    PanelHeadComponent,
  ],
  template: `
    <zel-panel-head [name]="group().name" [note]="group().details?.[0]" (close)="close.emit()">
      <zel-avatar-inner icon="groups" [height]="72" [personId]="null" [photo]="programLogo()" [width]="72" />
    </zel-panel-head>
    <cdk-virtual-scroll-viewport itemSize="56" role="list" tabindex="0" [attr.aria-label]="group().name">
      <div *cdkVirtualFor="let member of group().members" class="member" role="listitem">
        <zel-avatar-inner
          aria-hidden="true"
          [initials]="member.name | getLetters"
          [personId]="member.id"
          [photo]="member.photo"
        />
        <div class="text">
          <div class="name">{{ member.name }}</div>
          <div class="details">{{ roles().get(member.roleId) }}</div>
        </div>
      </div>
    </cdk-virtual-scroll-viewport>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
    }

    cdk-virtual-scroll-viewport {
      flex: 1;
      outline-offset: -2px;
    }

    .member {
      display: flex;
      align-items: center;
      gap: 12px;
      height: 56px;
      padding: 0 16px;
      contain: inline-size;
    }

    .text {
      min-width: 0;
    }

    .name,
    .details {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }

    .name {
      font-weight: var(--weight-medium);
    }

    .details {
      color: var(--ink-soft);
      font-size: var(--text-small);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupInfoComponent {
  readonly group = input.required<GroupWithMembers>();
  readonly programLogo = input<string | null>();
  readonly close = output();

  protected readonly roles = select(AuthSelectors.rolesMap);
}
