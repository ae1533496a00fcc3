import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { AvatarInnerComponent } from '~/core/avatar/avatar-inner.component';
import { GetLettersPipe } from '~/core/pipes/get-letters.pipe';
import { TitleTooltipDirective } from '~/shared/tiles/title-tooltip.directive';

/** A person in the list of people or in a position on the board. */
@Component({
  selector: 'person-tile',
  imports: [AvatarInnerComponent, GetLettersPipe, TitleTooltipDirective],
  template: `
    @if (item(); as person) {
      <zel-avatar-inner
        aria-hidden="true"
        [personId]="personId()"
        [photo]="person.photo"
        [initials]="person.name | getLetters"
      />
      <span class="name" [zelTitleTooltip]="person.name">{{ person.name }}</span>
    }
  `,
  styleUrl: './person-tile.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonTileComponent {
  readonly item = input.required<{ name: string; photo?: string | null } | null | undefined>();
  readonly personId = input.required<number>();
}
