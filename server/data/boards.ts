import { FeatureKind } from '../../src/core/enums/features';
import { northHarbour, regional } from './teams';
import { daysAgo } from './time';

/** Positions boards and quizzes are kept in folders. */
export interface Folder {
  id: number;
  programId: number;
  featureType: FeatureKind;
  name: string;
  /** null at the top. */
  parentDirectoryId: number | null;
  updateTime: number;
}

export interface PositionsBoard {
  id: number;
  programId: number;
  name: string;
  parentDirectoryId: number | null;
  thumbnail: string | null;
  personIds: number[];
  isPrivate: boolean;
  updateTime: number;
}

const matchDays = 1;
const training = 2;
/** Holds 60 folders and 440 boards: long lists can be looked at here. */
export const archive = 3;

const opponents = [
  'Ashford',
  'Brookfield',
  'Eastbrook',
  'Fernhill',
  'Lakeside',
  'Marsh Lane',
  'Old Mill',
  'Oakwood',
  'Riverton',
  'Southgate',
  'Westbury',
];
const seasons = Array.from({ length: 20 }, (_, index) => 2005 + index);

// prettier-ignore
const folders: [number, number, string, number | null, number][] = [
  [matchDays, northHarbour, 'Match days', null, 2],
  [training, northHarbour, 'Training', null, 6],
  [archive, northHarbour, 'Archive', null, 90],
  [4, northHarbour, 'Set pieces', training, 12],
  [5, northHarbour, 'Small-sided games', training, 20],
  [6, northHarbour, 'Corners', 4, 12],
  [7, regional, 'Cup', null, 3],
  [8, northHarbour, 'Free kicks from the right, played short and then long to the far post', 4, 12],
  ...seasons.flatMap((season, index) =>
    ['Spring', 'Autumn', 'Friendlies'].map(
      (name, part): [number, number, string, number, number] =>
        [100 + index * 3 + part, northHarbour, `${season} ${name}`, archive, 90 + (20 - index) * 365],
    ),
  ),
];

// prettier-ignore
const boards: [number, number, string, number | null, number, number[]?][] = [
  [901, northHarbour, 'Line-up against Eastbrook', matchDays, 4, [102, 111, 113, 115, 117, 119, 121]],
  [902, regional, 'Squad for the cup', 7, 0.3, [116, 118, 120, 122, 124]],
  [903, northHarbour, 'First eleven', null, 1, [102, 111, 113, 114, 115, 116, 117, 118, 119, 120, 121]],
  [904, northHarbour, 'High press', null, 9],
  [905, northHarbour, 'Line-up against Old Mill', matchDays, 11, [102, 111, 114]],
  [906, northHarbour, 'Near post', 6, 12],
  [907, northHarbour, 'Four against four', 5, 20],
  [908, northHarbour, 'Short corner from the left, with a late run to the far post', 4, 12],
  ...seasons.flatMap((season, index) =>
    opponents.flatMap((opponent, place) =>
      ['home', 'away'].map(
        (ground, half): [number, number, string, number, number] =>
          [1000 + index * 22 + place * 2 + half, northHarbour, `${season} ${opponent}, ${ground}`, archive, 90 + (20 - index) * 365 - place * 7],
      ),
    ),
  ),
];

export const createFolders = (): Folder[] =>
  folders.map(([id, programId, name, parentDirectoryId, days]) => ({
    id,
    programId,
    featureType: FeatureKind.PositionsBoard,
    name,
    parentDirectoryId,
    updateTime: daysAgo(days),
  }));

export const createBoards = (): PositionsBoard[] =>
  boards.map(([id, programId, name, parentDirectoryId, days, personIds = []]) => ({
    id,
    programId,
    name,
    parentDirectoryId,
    thumbnail: null,
    personIds,
    isPrivate: false,
    updateTime: daysAgo(days),
  }));
