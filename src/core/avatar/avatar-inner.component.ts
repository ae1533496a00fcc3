import { ChangeDetectionStrategy, Component, NgModule, computed, input, linkedSignal } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { select } from '@ngxs/store';
import { avatarColour } from './avatar-colour';
import { QvImgBgDirective } from '~/core/images/qv-img-bg.directive';
import { GetAvailabilityColorPipe } from '~/core/pipes/get-availability-color.pipe';
import { HubStateSelectors } from '~/hub/hub-state.selectors';

/** The round picture of a person, a group or a thing, with a dot for the person's availability. */
@Component({
  selector: 'zel-avatar-inner',
  imports: [GetAvailabilityColorPipe, MatIcon, QvImgBgDirective],
  templateUrl: './avatar-inner.component.html',
  styleUrl: './avatar-inner.component.scss',
  host: {
    '[style.--width.px]': 'width()',
    '[style.--height.px]': 'height()',
    '[style.--paper]': '`var(--avatar-${colour()})`',
    '[style.--paper-ink]': '`var(--avatar-${colour()}-ink)`',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AvatarInnerComponent {
  /** Null for a team or a thing. Without it a person would have another colour on each screen. */
  readonly personId = input.required<number | null | undefined>();
  /** Tells a thing by its colour from others with the same initials. */
  readonly thingId = input<number>();
  readonly photo = input<string | null>();
  readonly initials = input<string | null>();
  readonly icon = input<string | null>();
  readonly isLight = input(false);
  readonly isCircle = input(true);
  readonly width = input(40);
  readonly height = input(40);
  readonly showAvailabilityStatus = input(true);

  /** Nothing once it could not be loaded. */
  protected readonly shownPhoto = linkedSignal(this.photo);
  protected readonly onlinePeople = select(HubStateSelectors.onlinePeople);
  protected readonly colour = computed(() => avatarColour(this.personId() ?? this.thingId() ?? this.initials()));
  protected readonly hasDot = computed(() => !!this.personId() && !this.icon() && this.showAvailabilityStatus());
}

@NgModule({ imports: [AvatarInnerComponent], exports: [AvatarInnerComponent] })
export class AvatarModule {}
