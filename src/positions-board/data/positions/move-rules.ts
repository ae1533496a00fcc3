import { PositionCard } from './position-card';
import { PositionPlayer } from './position-player';
import type { TransferItemsBetweenPositionCard } from './positions-board-positions.actions';

// What a drop makes of the positions. Places count as the screen shows them: by `position`.

type Cards = readonly PositionCard[];

export function insertPositionPlayer(cards: Cards, cardIndex: number, player: PositionPlayer, index: number) {
  const newcomer = new PositionPlayer({ ...player, id: 0 });
  return changePeople(cards, cardIndex, people => people.toSpliced(index, 0, newcomer));
}

export function removePositionPlayer(cards: Cards, cardIndex: number, index: number) {
  return changePeople(cards, cardIndex, people => people.filter((_, place) => place !== index));
}

export function transferPositionPlayer(cards: Cards, move: TransferItemsBetweenPositionCard, player: PositionPlayer) {
  const { previousContainerIndex, previousIndex, targetContainerIndex, currentIndex } = move;
  const inserted = insertPositionPlayer(cards, targetContainerIndex, player, currentIndex);
  return removePositionPlayer(inserted, previousContainerIndex, previousIndex);
}

export function reorderPositionPlayers(cards: Cards, cardIndex: number, previousIndex: number, index: number) {
  return changePeople(cards, cardIndex, people => {
    const moved = people.splice(Math.min(previousIndex, people.length - 1), 1);
    return people.toSpliced(index, 0, ...moved);
  });
}

/** Somebody has another name or picture, wherever they stand. */
export function changePlayer(cards: Cards, personId: number, changes: Partial<PositionPlayer>) {
  const isThem = (player: PositionPlayer) => player.personId === personId;
  const change = (player: PositionPlayer) => (isThem(player) ? new PositionPlayer({ ...player, ...changes }) : player);
  return cards.map(card =>
    card.people.some(isThem) ? new PositionCard({ ...card, people: card.people.map(change) }) : card,
  );
}

export const inOrder = (people: readonly PositionPlayer[]) =>
  people.toSorted((one, other) => (one.position || 0) - (other.position || 0));

/** The change gets a list of its own, in order; its answer is numbered anew. */
function changePeople(cards: Cards, cardIndex: number, change: (people: PositionPlayer[]) => PositionPlayer[]) {
  return cards.map((card, place) => {
    if (place !== cardIndex) return card;
    const people = change(inOrder(card.people)).map((player, position) => new PositionPlayer({ ...player, position }));
    return new PositionCard({ ...card, people });
  });
}
