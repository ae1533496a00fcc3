interface Slotted {
  slot: number;
  partsDuration: number;
}

/**
 * Who stands in which column of each half hour. Events that share a half hour, and those that share one with them in
 * turn, form a group: its columns are as many as its fullest half hour needs, and nobody changes theirs.
 */
export function getEventsByOrder<Event extends Slotted>(events: Event[], slotCount: number) {
  const slots = Array.from({ length: slotCount }, (_, slot) => events.filter(event => isInSlot(event, slot)));
  const eventsByOrder: (Event | null)[][] = [];
  slots.forEach((present, slot) => {
    const kept = (eventsByOrder[slot - 1] ?? []).map(event => (event && present.includes(event) ? event : null));
    const columns = kept.some(Boolean) ? kept : new Array<null>(countColumns(slots, slot)).fill(null);
    const joining = present.filter(event => !columns.includes(event));
    eventsByOrder.push(columns.map(event => event ?? joining.shift() ?? null));
  });
  return eventsByOrder;
}

function isInSlot({ slot: first, partsDuration }: Slotted, slot: number) {
  return first <= slot && slot < first + partsDuration;
}

/** Of the group that begins there. */
function countColumns(slots: Slotted[][], first: number) {
  const last = slots.findIndex((present, slot) => slot >= first && !present.some(event => isInSlot(event, slot + 1)));
  return Math.max(...slots.slice(first, last + 1).map(({ length }) => length));
}
