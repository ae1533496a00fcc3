import { _IdGenerator } from '@angular/cdk/a11y';
import { Directive, type Signal, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import type { RichContentDirective } from '../rich-content.directive';

/** A list over the message field, whose entries take the place of the word at the caret. The focus stays in the field. */
@Directive()
export abstract class FieldMenu<Entry> {
  readonly field = input.required<RichContentDirective>();
  /** Something has been put into the field. */
  readonly updateMessage = output();
  /** Enter or Tab found nothing to pick. */
  readonly dismissed = output();

  readonly id = inject(_IdGenerator).getId('field-menu-');
  abstract readonly entries: Signal<readonly Entry[]>;

  protected readonly filter = signal('');
  private readonly isSelecting = signal(false);
  private readonly place = linkedSignal({ source: this.filter, computation: () => 0 });

  readonly isOpen = this.isSelecting.asReadonly();
  /** -1 in an empty list. */
  readonly highlighted = computed(() => Math.min(this.place(), this.entries().length - 1));
  readonly highlightedId = computed(() => (this.highlighted() < 0 ? null : `${this.id}-${this.highlighted()}`));

  start() {
    this.filter.set('');
    this.place.set(0);
    this.isSelecting.set(true);
  }

  cancel() {
    this.isSelecting.set(false);
  }

  narrow(filter: string) {
    this.filter.set(filter);
  }

  onArrowUpDown({ key }: KeyboardEvent) {
    const entries = this.entries();
    if (['Enter', 'Tab'].includes(key)) {
      return entries.length ? this.pick(entries[this.highlighted()]) : this.dismissed.emit();
    }
    const step = key === 'ArrowUp' ? -1 : 1;
    if (entries.length) this.place.set((this.highlighted() + step + entries.length) % entries.length);
  }

  pick(entry: Entry) {
    this.field().replaceWord(this.htmlOf(entry));
    this.updateMessage.emit();
  }

  protected abstract htmlOf(entry: Entry): string;
}
