import { CdkDrag } from '@angular/cdk/drag-drop';
import { Directive, computed, inject, input } from '@angular/core';
import { CarryListDirective } from './carry-list.directive';
import { CarryService, personElementId } from './carry.service';
import type { ListedPerson } from '../cards/listed-person';

/** Somebody in a `carryList`, to be carried elsewhere. */
@Directive({
  selector: '[carryPerson]',
  hostDirectives: [CdkDrag],
  host: {
    role: 'button',
    'aria-describedby': 'positions-board-carry-hint',
    '[attr.aria-pressed]': 'isCarried()',
    '[class.carried]': 'isCarried()',
    '[id]': 'id()',
    '[tabIndex]': 'list.stopId() === carryPerson().personId ? 0 : -1',
    '(focus)': 'list.stopId.set(carryPerson().personId)',
    '(keydown)': 'useKey($event)',
  },
})
export class CarryPersonDirective {
  private readonly carry = inject(CarryService);
  protected readonly list = inject(CarryListDirective);

  readonly carryPerson = input.required<ListedPerson>();

  protected readonly id = computed(() => personElementId(this.list.carryList(), this.carryPerson().personId));
  protected readonly isCarried = computed(
    () =>
      this.carry.carried()?.person.personId === this.carryPerson().personId &&
      this.carry.place().list === this.list.carryList(),
  );

  constructor() {
    const drag = inject(CdkDrag, { self: true });
    // A finger that moves at once scrolls.
    drag.dragStartDelay = { touch: 250, mouse: 0 };
    drag.started.subscribe(() => {
      this.list.stopId.set(this.carryPerson().personId);
      this.carry.pickUp(this.list.carryList(), this.carryPerson().personId);
    });
  }

  protected useKey(event: KeyboardEvent) {
    if (this.carry.useKey(event.key) || this.list.useKey(event.key)) event.preventDefault();
  }
}
