import { FileEntry } from './file-entry';
import { FileAccessLevel } from '~/core/enums/access';
import { FileKind } from '~/core/enums/files';

const own = { accessLevel: FileAccessLevel.Delete, isFileOwner: true };
const folder = { ...own, fileType: FileKind.Directory };

it.each<[string, Partial<FileEntry>, string]>([
  ['an entry to edit', { ...own, accessLevel: FileAccessLevel.Edit }, 'download info unshare'],
  ['an own file', { ...own, directoryId: 0 }, 'duplicate delete download info move rename share'],
  ['another’s file', { ...own, isFileOwner: false }, 'duplicate delete download info rename share'],
  ['a folder at the top', { ...folder, directoryId: null }, 'duplicate delete download info move rename share'],
  ['a fixed folder', { ...folder, directoryId: 0 }, 'duplicate download info rename share unshare'],
])('offers for %s', (_, record, operations) => {
  const offered = Object.entries(new FileEntry(record).options).filter(([, { available }]) => available);
  expect(offered.map(([name]) => name).join(' ')).toBe(operations);
});
