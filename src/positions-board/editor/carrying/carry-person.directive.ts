import { CdkDrag } from '@angular/cdk/drag-drop';
import { DestroyRef, Directive, computed, inject, input } from '@angular/core';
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
    let isHeld = false;
    drag.started.subscribe(() => {
      isHeld = true;
      this.list.stopId.set(this.carryPerson().personId);
      this.carry.pickUp(this.list.carryList(), this.carryPerson().personId);
    });
    drag.ended.subscribe(() => (isHeld = false));
    // Somebody who goes from the list under the pointer is never dropped.
    inject(DestroyRef).onDestroy(() => isHeld && this.carry.isUnderWay.set(false));
  }

  protected useKey(event: KeyboardEvent) {
    const { key, repeat } = event;
    const isHeldDown = key === ' ' && repeat;
    if (isHeldDown || (this.carry.carried() ? this.carry : this.list).useKey(key)) event.preventDefault();
  }
}
