import {
  insertPositionPlayer,
  removePositionPlayer,
  reorderPositionPlayers,
  transferPositionPlayer,
} from './move-rules';
import { PositionCard } from './position-card';
import { PositionPlayer } from './position-player';
import { TransferItemsBetweenPositionCard } from './positions-board-positions.actions';

/**
 * Creates a position with people in the form "name:id". They are in reverse order, because the server doesn't sort
 * them.
 */
const createPosition = (...people: string[]) => new PositionCard({ people: people.map(parsePlayer).reverse() });
const parsePlayer = (text: string, position: number) => {
  const [name, id] = text.split(':');
  return new PositionPlayer({ name, id: Number(id), position });
};
/** Returns the people on each position in the form "name:id", and expects them to be sorted and numbered. */
const readPositions = (cards: readonly PositionCard[]) =>
  cards.map(({ people }) => {
    expect(people.map(({ position }) => position)).toEqual(people.map((_, place) => place));
    return people.map(({ name, id }) => `${name}:${id}`).join(' ');
  });

const ann = parsePlayer('Ann:7', 0);
const createPositions = () => [createPosition('Bo:1', 'Cy:2', 'Di:3'), createPosition('Ed:4'), createPosition()];

it.each<[string, PositionCard[], number, string]>([
  ['insert between two people', insertPositionPlayer(createPositions(), 0, ann, 1), 0, 'Bo:1 Ann:0 Cy:2 Di:3'],
  ['insert at the end', insertPositionPlayer(createPositions(), 0, ann, 3), 0, 'Bo:1 Cy:2 Di:3 Ann:0'],
  ['insert with an index that is too high', insertPositionPlayer(createPositions(), 1, ann, 9), 1, 'Ed:4 Ann:0'],
  ['insert on an empty position', insertPositionPlayer(createPositions(), 2, ann, 0), 2, 'Ann:0'],
  ['remove from the middle', removePositionPlayer(createPositions(), 0, 1), 0, 'Bo:1 Di:3'],
  ['remove with an index that is too high', removePositionPlayer(createPositions(), 0, 5), 0, 'Bo:1 Cy:2 Di:3'],
  ['move from the end to the top', reorderPositionPlayers(createPositions(), 0, 2, 0), 0, 'Di:3 Bo:1 Cy:2'],
  ['move one place down', reorderPositionPlayers(createPositions(), 0, 0, 1), 0, 'Cy:2 Bo:1 Di:3'],
  ['move with an index that is too high', reorderPositionPlayers(createPositions(), 0, 0, 9), 0, 'Cy:2 Di:3 Bo:1'],
])(
  'inserting, removing or moving a person keeps the order of the other people on the position (%s)',
  (_, cards, index, expected) => {
    expect(readPositions([cards[index]])).toEqual([expected]);
  },
);

it('moving a person from one position of a board to another leaves the remaining positions unchanged', () => {
  const before = createPositions();
  const cards = transferPositionPlayer(
    before,
    new TransferItemsBetweenPositionCard(0, 1, 2, 1, 0),
    parsePlayer('Cy:2', 1),
  );
  expect(readPositions(cards.slice(0, 2))).toEqual(['Bo:1 Di:3', 'Cy:0 Ed:4']);
  expect(cards[2]).toBe(before[2]);
  expect(before).toEqual(createPositions());
});
