import { type Device, getItemsCountInRow, getLimit, chooseHowToOpenFile } from './attachment-rules';
import { FileKind } from '~/core/enums/files';

const web: Device = { isNative: false, isIos: false, opensFilesOnDevice: false, opensVideosOnDevice: false };
const android = { ...web, isNative: true, opensFilesOnDevice: true };
const devices = { web, android, ios: { ...android, isIos: true, opensVideosOnDevice: true } };

it.each([
  ['1000 pixels', 1000, false, 2],
  ['1000 pixels with open details', 1000, true, 1],
  ['1400 pixels', 1400, false, 3],
  ['1500 pixels', 1500, false, 5],
  ['1500 pixels with open details', 1500, true, 3],
  ['a phone, on which the details cover the files', 390, true, 2],
])('the attachments page shows as many files in a row as the window has space for (%s)', (_, width, details, count) => {
  expect(getItemsCountInRow(width, details)).toBe(count);
});

it.each([
  [900, 1, 7],
  [900, 2, 14],
  [900, 3, 21],
  [900, 5, 35],
  [40, 2, 4],
])(
  'the attachments page loads enough files to fill the window and two more rows (%i pixels high, %i files in a row)',
  (height, filesInRow, count) => {
    expect(getLimit(height, filesInRow)).toBe(count);
  },
);

it.each([
  ['web', 'Pdf'],
  ['android', 'Video'],
  ['ios', 'Image'],
] as const)(
  'a chat attachment opens in the client’s own viewer if the viewer supports the file type (%s, %s)',
  (device, kind) => {
    expect(chooseHowToOpenFile(FileKind[kind], devices[device])).toBe('viewer');
  },
);

it.each([
  ['android', 'Pdf'],
  ['ios', 'Video'],
] as const)(
  'a phone opens a chat attachment outside the client if the phone supports the file type (%s, %s)',
  (device, kind) => {
    expect(chooseHowToOpenFile(FileKind[kind], devices[device])).toBe('device');
  },
);

it.each([
  ['web', 'Other'],
  ['android', 'Document'],
] as const)('a chat attachment that can’t be shown is downloaded instead (%s, %s)', (device, kind) => {
  expect(chooseHowToOpenFile(FileKind[kind], devices[device])).toBe('download');
});

it('iPhones don’t download a chat attachment that can’t be shown', () => {
  expect(chooseHowToOpenFile(FileKind.Document, devices.ios)).toBeNull();
});
