import { computed, signal } from '@angular/core';
import type { SelectionStatusItem } from './data/selection-status-item';
import {
  type EntryChoice,
  type HeldKeys,
  chooseByClick,
  chooseByHold,
  chooseByTap,
  toggleEntry,
} from '~/shared/multi-select/entry-choice';

type Entries = readonly SelectionStatusItem[];
type Choice = EntryChoice<SelectionStatusItem>;

/** What is chosen on a board. Entries stay chosen when their list is loaded again and still has them. */
export class BoardSelection {
  private readonly chosen = signal<Entries>([], { equal: isSameChoice });
  private readonly keys = computed(() => new Set(this.chosen().map(keyOf)));
  private anchor?: SelectionStatusItem;

  readonly entries = this.chosen.asReadonly();
  readonly count = computed(() => this.chosen().length);
  readonly hasFolder = computed(() => this.chosen().some(({ isFolder }) => isFolder));

  has(entry: SelectionStatusItem) {
    return this.keys().has(keyOf(entry));
  }

  hasAll(entries: Entries) {
    return entries.length > 0 && entries.every(entry => this.has(entry));
  }

  click(entry: SelectionStatusItem, entries: Entries, keys: HeldKeys) {
    return this.apply(entries, choice => chooseByClick(choice, entries, entry, keys, isSame));
  }

  /** False when the tap is meant to open the entry. */
  tap(entry: SelectionStatusItem, entries: Entries) {
    return this.apply(entries, choice => chooseByTap(choice, entries, entry, isSame));
  }

  /** False when the long press changes nothing. */
  hold(entry: SelectionStatusItem, entries: Entries) {
    return this.apply(entries, choice => chooseByHold(choice, entries, entry, isSame));
  }

  toggle(entry: SelectionStatusItem, entries: Entries) {
    return this.apply(entries, choice => toggleEntry(choice, entries, entry, isSame));
  }

  set(entries: Entries) {
    this.chosen.set(once(entries));
    this.anchor = entries[0];
  }

  remove(entries: Entries) {
    const gone = new Set(entries.map(keyOf));
    this.chosen.update(chosen => chosen.filter(entry => !gone.has(keyOf(entry))));
  }

  /** What is out of sight would be deleted with what is in view. */
  keepOnly(entries: Entries) {
    const listed = new Set(entries.map(keyOf));
    this.chosen.update(chosen => chosen.filter(entry => listed.has(keyOf(entry))));
  }

  clear() {
    this.set([]);
  }

  /** Positions change with the list, so that the anchor is kept as an entry. */
  private apply(entries: Entries, rule: (choice: Choice) => Choice | null) {
    const anchor = entries.findIndex(entry => this.anchor && isSame(entry, this.anchor));
    const choice = rule({ chosen: this.chosen(), anchor: anchor < 0 ? undefined : anchor });
    if (!choice) return false;
    this.chosen.set(once(choice.chosen));
    this.anchor = choice.anchor === undefined ? undefined : entries[choice.anchor];
    return true;
  }
}

/** An entry may stand in two columns. */
function once(entries: Entries): Entries {
  return [...new Map(entries.map(entry => [keyOf(entry), entry])).values()];
}

function isSameChoice(a: Entries, b: Entries) {
  return a.length === b.length && a.every((entry, index) => isSame(entry, b[index]));
}

function isSame(a: SelectionStatusItem, b: SelectionStatusItem) {
  return a.id === b.id && a.isFolder === b.isFolder;
}

function keyOf({ id, isFolder }: SelectionStatusItem) {
  return isFolder ? `folder ${id}` : id;
}
