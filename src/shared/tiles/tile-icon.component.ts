import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TitleTooltipDirective } from './title-tooltip.directive';
import { TooltipBadgeComponent } from './tooltip-badge.component';

/** Content of a tile: a name and a round picture. A CSS class on the component's element determines the picture. */
@Component({
  selector: 'zel-tile-icon',
  imports: [TitleTooltipDirective, TooltipBadgeComponent],
  templateUrl: './tile-icon.component.html',
  styleUrls: ['./tile-icon.component.scss', './tile-text.scss'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TileIconComponent {
  readonly title = input<string>();
  /** Can contain HTML. */
  readonly subtitle = input<string | null>();
  readonly tooltipText = input<string | null>();
  readonly showIcon = input(true);
}
