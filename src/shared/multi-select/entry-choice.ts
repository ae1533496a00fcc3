/** What is chosen in a list, and the position from which Shift chooses a range. */
export interface EntryChoice<T> {
  chosen: readonly T[];
  anchor?: number;
}

export type HeldKeys = Pick<MouseEvent, 'ctrlKey' | 'metaKey' | 'shiftKey'>;

/** Entries that a reloaded list has built anew are compared by what identifies them. */
type IsSame<T> = (a: T, b: T) => boolean;

/** A click chooses its entry alone; Ctrl or Meta adds or removes it, Shift chooses everything from the anchor to it. */
export function chooseByClick<T>(
  choice: EntryChoice<T>,
  entries: readonly T[],
  entry: T,
  keys: HeldKeys,
  isSame?: IsSame<T>,
) {
  if (keys.ctrlKey || keys.metaKey) return toggleEntry(choice, entries, entry, isSame);
  if (keys.shiftKey && choice.chosen.length) return chooseRange(choice, entries, entry, isSame);
  return chooseOne(entries, entry, isSame);
}

/** A tap adds or removes its entry once something is chosen. Before that it opens the entry: the answer is null. */
export function chooseByTap<T>(choice: EntryChoice<T>, entries: readonly T[], entry: T, isSame?: IsSame<T>) {
  return choice.chosen.length ? toggleEntry(choice, entries, entry, isSame) : null;
}

/** A long press chooses its entry alone. It does nothing, and answers null, while several are chosen. */
export function chooseByHold<T>(choice: EntryChoice<T>, entries: readonly T[], entry: T, isSame?: IsSame<T>) {
  return choice.chosen.length > 1 ? null : chooseOne(entries, entry, isSame);
}

export function chooseOne<T>(entries: readonly T[], entry: T, isSame?: IsSame<T>): EntryChoice<T> {
  return { chosen: [entry], anchor: positionOf(entry, entries, isSame) };
}

export function toggleEntry<T>(
  { chosen, anchor }: EntryChoice<T>,
  entries: readonly T[],
  entry: T,
  isSame: IsSame<T> = Object.is,
): EntryChoice<T> {
  const others = chosen.filter(other => !isSame(other, entry));
  return {
    chosen: others.length < chosen.length ? others : [...chosen, entry],
    anchor: chosen.length ? anchor : positionOf(entry, entries, isSame),
  };
}

/** Without an anchor, as after "select all", the range begins at the first entry. */
export function chooseRange<T>(
  { anchor }: EntryChoice<T>,
  entries: readonly T[],
  entry: T,
  isSame?: IsSame<T>,
): EntryChoice<T> {
  const ends = [anchor ?? 0, positionOf(entry, entries, isSame)];
  return { chosen: entries.slice(Math.min(...ends), Math.max(...ends) + 1), anchor };
}

function positionOf<T>(entry: T, entries: readonly T[], isSame: IsSame<T> = Object.is) {
  return entries.findIndex(other => isSame(other, entry));
}
