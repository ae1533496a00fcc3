import { CdkDropList } from '@angular/cdk/drag-drop';
import { Directive, inject, input, linkedSignal } from '@angular/core';
import { CarryService } from './carry.service';
import type { ListedPerson } from '../cards/listed-person';

/** A list from which people are carried to the others of its `cdkDropListGroup`. For the Tab key it is one stop. */
@Directive({
  selector: '[carryList]',
  hostDirectives: [{ directive: CdkDropList, inputs: ['cdkDropListSortingDisabled'] }],
})
export class CarryListDirective {
  private readonly carry = inject(CarryService);

  /** Its number. */
  readonly carryList = input.required<number>();
  readonly people = input.required<readonly ListedPerson[]>();

  /** Whom the Tab key leads to: whoever had the focus last. */
  readonly stopId = linkedSignal<readonly ListedPerson[], number | undefined>({
    source: this.people,
    computation: (people, previous) =>
      (people.find(({ personId }) => personId === previous?.value) ?? people[0])?.personId,
  });

  constructor() {
    const dropList = inject(CdkDropList, { self: true });
    // The kit sets it when a carry begins, and reads it in each frame at an edge.
    const autoScrollStep = { get: () => this.carry.edgeRoll.next(), set: () => {} };
    Object.defineProperty(dropList._dropListRef, 'autoScrollStep', autoScrollStep);
    dropList.enterPredicate = () => !this.carry.refuses(this.carryList());
    dropList.dropped.subscribe(({ previousIndex, currentIndex, dropPoint: { x, y }, event }) => {
      // The kit leaves whom a position refuses on the one that they have crossed before.
      const isRefused = !!document.elementFromPoint(x, y)?.closest('.refusing');
      const isGivenUp = this.carry.isGivenUp || event.type === 'touchcancel';
      if (isRefused || isGivenUp) this.carry.putBack(previousIndex);
      else this.carry.putDown({ list: this.carryList(), index: currentIndex }, previousIndex);
    });
  }

  /**
   * Arrow keys lead from person to person, the space bar picks up; answers whether the key did anything. The focus
   * follows a frame later, so whoever types fast means the one it is on its way to.
   */
  useKey(key: string) {
    const people = this.people();
    const index = people.findIndex(({ personId }) => personId === this.stopId());
    const last = people.length - 1;
    if (key === ' ') this.carry.pickUpByKeys(people[index], { list: this.carryList(), index });
    else if (key === 'ArrowUp') this.stopAt(Math.max(0, index - 1));
    else if (key === 'ArrowDown') this.stopAt(Math.min(index + 1, last));
    else if (key === 'Home') this.stopAt(0);
    else if (key === 'End') this.stopAt(last);
    else return false;
    return true;
  }

  private stopAt(index: number) {
    const { personId } = this.people()[index];
    this.stopId.set(personId);
    this.carry.focus(this.carryList(), personId);
  }
}
