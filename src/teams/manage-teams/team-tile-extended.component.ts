import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { AvatarModule } from '~/core/avatar/avatar.module';
import { PipesModule } from '~/core/pipes/pipes.module';
import { CounterModule } from '~/shared/counter/counter.module';

@Component({
  selector: 'zel-team-tile-extended',
  imports: [AvatarModule, CounterModule, MatIcon, MatIconButton, MatTooltip, PipesModule],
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
}
