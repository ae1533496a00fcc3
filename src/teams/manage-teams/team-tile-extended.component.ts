import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { avatarColour } from '~/core/avatar/avatar-colour';
import { QvImgBgDirective } from '~/core/images/qv-img-bg.directive';
import { GetLettersPipe } from '~/core/pipes/get-letters.pipe';
import { CounterModule } from '~/shared/counter/counter.component';
import { TitleTooltipDirective } from '~/shared/tiles/title-tooltip.directive';

/** What a team's tile shows; whoever places it says what a press does. */
@Component({
  selector: 'zel-team-tile-extended',
  imports: [CounterModule, GetLettersPipe, MatIcon, MatIconButton, MatTooltip, QvImgBgDirective, TitleTooltipDirective],
  templateUrl: './team-tile-extended.component.html',
  styleUrl: './team-tile-extended.component.scss',
  host: { '[class.mobile]': 'isMobile()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TeamTileExtendedComponent {
  readonly id = input.required<number>();
  readonly logo = input<string>();
  readonly name = input('');
  readonly isProcessing = input(false);
  readonly isMobile = input(false);
  readonly removeLabel = input('');
  readonly showRemove = input(false);
  readonly notificationsCount = input(0);
  readonly remove = output();

  protected readonly size = computed(() => (this.isMobile() ? 56 : 88));
  protected readonly colour = computed(() => avatarColour(this.name()));
}
