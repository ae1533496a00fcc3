import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BasePositionCard } from './base-position-card';
import { PersonTileComponent } from './person-tile.component';
import { ShowMoreComponent } from './show-more.component';
import { TitleTooltipDirective } from '~/shared/tiles/title-tooltip.directive';

/**
 * Read-only view of a position on a board. With the attribute `positionGroup`, the same tag shows the editable view.
 */
@Component({
  selector: 'position-card:not([positionGroup])',
  imports: [PersonTileComponent, ShowMoreComponent, TitleTooltipDirective],
  template: `
    <h2 [zelTitleTooltip]="card().name">{{ card().name }}</h2>
    <ul>
      @for (person of shownPeople(); track person.personId) {
        <li><person-tile [item]="person" [personId]="person.personId" /></li>
      }
    </ul>
    @if (isLong()) {
      <show-more [cardId]="card().id" [(isExpanded)]="isExpanded" />
    }
  `,
  styleUrl: './position-card.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PositionCardComponent extends BasePositionCard {}
