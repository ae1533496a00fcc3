import { Directive, computed, input, signal } from '@angular/core';
import type { ListedPerson } from './listed-person';
import { inOrder } from '../../data/positions/move-rules';
import type { PositionCard } from '../../data/positions/position-card';

/** How many people a folded position shows. */
export const personCount = 3;

/** A position with its people. Its height follows from their number, so that nothing moves while somebody is carried. */
@Directive({ host: { '[style.--places]': 'places()' } })
export abstract class BasePositionCard {
  readonly card = input.required<PositionCard>();
  /** Its place on the board. */
  readonly cardIndex = input.required<number>();

  protected readonly isExpanded = signal(false);
  protected readonly ordered = computed((): readonly ListedPerson[] => inOrder(this.card().people));
  protected readonly people = this.ordered;
  protected readonly isLong = computed(() => this.people().length > personCount);
  protected readonly shownPeople = computed(() =>
    this.isExpanded() ? this.people() : this.people().slice(0, personCount),
  );
  protected readonly places = computed(() => Math.max(2, this.shownPeople().length));
}
