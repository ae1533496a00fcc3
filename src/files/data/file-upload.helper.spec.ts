import { FileUploadHelper } from './file-upload.helper';
import { UploadingFile } from './uploading-file';

function createPartRecords(size: number, name: string, detected?: { ext: string; mime: string }) {
  const file = new File([new Uint8Array(size)], name, { type: 'text/plain' });
  const upload = new UploadingFile({ file, fileGuid: 'guid', directoryId: 7 });
  const parts = FileUploadHelper.sliceFileToParts(file);
  return parts.map((_, index) => FileUploadHelper.readFilePart(upload, parts, index, detected));
}

it.each([
  [0, [0]],
  [2_000_000, [2_000_000]],
  [2_000_001, [2_000_000, 1]],
  [4_000_000, [2_000_000, 2_000_000]],
])('a file is uploaded in parts of at most two megabytes (%i bytes)', (size, lengths) => {
  const whole = { size, uuid: 'guid', directoryId: 7, type: 'text/plain', fileExtension: 'gz' };
  expect(
    createPartRecords(size, 'plan.tar.gz').map(record => ({ ...record, length: record.file!.size })),
  ).toMatchObject(lengths.map((length, index) => ({ ...whole, length, bytesOffset: index * 2_000_000 })));
});

function dropFolderTree() {
  const files = ['A/B/x.txt', 'A/y.txt', 'A/b/z.txt', 'B/w.txt', ''].map(path =>
    FileUploadHelper.convertFile(new File([], 'name'), path),
  );
  const emptyFolder = { name: 'Empty', type: 'folder', relativePath: '/A/Empty' };
  return FileUploadHelper.processUploadingData(7, [...files, emptyFolder]);
}

it('each folder is created only once when the user drops several files of that folder', () => {
  const { folders } = dropFolderTree();
  const parent = folders[0];
  expect(folders).toMatchObject([
    { name: 'A', directoryId: 7, directoryGuid: null },
    { name: 'B', directoryId: null, directoryGuid: parent.guid },
    { name: 'B', directoryId: 7, directoryGuid: null },
    { name: 'Empty', directoryId: null, directoryGuid: parent.guid },
  ]);
});

it('the files of a dropped folder are uploaded to the folder that the server has created for them', () => {
  const { folders, files } = dropFolderTree();
  const missingFolder = folders[2];
  const createdFolders = folders
    .filter(folder => folder !== missingFolder)
    .map(({ guid }, index) => ({ id: 20 + index, taskUid: guid }));
  const uploads = FileUploadHelper.processCreatedFolders(createdFolders, files);
  expect(uploads.map(({ directoryId }) => directoryId)).toEqual([21, 20, 21, null, 7]);
  expect(new Set(uploads.map(({ fileGuid }) => fileGuid)).size).toBe(5);
});

it('if one of the dropped files can’t be read, none of them is uploaded', async () => {
  const unreadable = { isFile: true, file: (_: unknown, fail: () => void) => fail() };
  const plain = { kind: 'file', getAsFile: () => new File([], 'a.txt') };
  const read = (...items: object[]) => FileUploadHelper.getFilesListAsync({ items } as unknown as DataTransfer);
  expect(await read(plain, { kind: 'string' })).toMatchObject([{ name: 'a.txt' }]);
  expect(await read(plain, { kind: 'file', webkitGetAsEntry: () => unreadable })).toBeUndefined();
});
