import { MediaFileHelper } from './media-file.helper';

const [added, ...files] = MediaFileHelper.mapFiles([
  { name: 'kit', fileSize: 100, updateTime: 2 },
  { name: 'Away', fileSize: 9, updateTime: 3 },
  { name: 'goal', fileSize: 20, updateTime: 2 },
  { name: 'Plan', fileSize: 3000, updateTime: 1 },
]);

it.each([
  ['name', 'asc', files, 2],
  ['name', 'desc', [...files].reverse(), 1],
  ['fileSize', 'asc', files, 2],
  ['updateTime', 'desc', files, 2],
  ['name', 'asc', files.slice(0, 2), 2],
] as const)(
  'a new file is inserted into a sorted list at the right position (sorted by %s, %s)',
  (key, direction, list, index) => {
    expect(MediaFileHelper.findInsertIndex(list, added, direction, key)).toBe(index);
  },
);
