import type { FileSignature, SignatureRule } from './file-signature';
import { FileSignatureRules } from './file-signature-rules';
import { FileUploadHelper } from './file-upload.helper';

const createFile = (bytes: string) => new Blob([Uint8Array.from(bytes, character => character.charCodeAt(0))]);
const createMp4Header = (brand: string) => `\0\0\0\x18ftyp${brand}`;
const createOggHeader = (codec: string) => 'OggS'.padEnd(28, '\0') + codec;
const asf = '\x30\x26\xb2\x75\x8e\x66\xcf\x11\xa6\xd9';
const asfAudio = '\x40\x9e\x69\xf8\x4d\x5b\xcf\x11\xa8\xfd\x00\x80\x5f\x5c\x44\x2b';
const asfVideo = '\xc0\xef\x19\xbc\x4d\x5b\xcf\x11\xa8\xfd\x00\x80\x5f\x5c\x44\x2b';

it.each([
  ['mov', 'video/quicktime', createMp4Header('qt  ')],
  ['mov', 'video/quicktime', '\0\0\0\x08wide'],
  ['mp4', 'video/mp4', createMp4Header('isom')],
  ['mp4', 'video/mp4', createMp4Header('M4V \0\0\0\0M4V M4A ')],
  ['m4v', 'video/mp4', createMp4Header('M4V ')],
  ['m4a', 'audio/mp4', createMp4Header('M4A ')],
  ['3g2', 'video/3gpp2', createMp4Header('3g2a')],
  ['3gp', 'video/3gpp', createMp4Header('3gp4')],
  ['mp4', 'video/mpeg4-generic', createMp4Header('XAVC')],
  ['wav', 'audio/x-wav', 'RIFF\0\0\0\0WAVE'],
  ['mkv', 'video/x-matroska', '\x1a\x45\xdf\xa3'],
  ['wmv', 'video/x-ms-wmv', asf + asfAudio + asfVideo],
  ['wma', 'audio/x-ms-wma', asf + asfAudio],
  ['asf', 'application/vnd.ms-asf', asf.padEnd(1024) + asfVideo],
  ['mpg', 'video/mpeg', '\0\0\x01\xbf'],
  ['mp3', 'audio/mpeg', '\xff\xfb'],
  ['opus', 'audio/opus', createOggHeader('OpusHead')],
  ['ogv', 'video/ogg', createOggHeader('\x80theora')],
  ['ogx', 'application/ogg', 'OggS'],
  ['ape', 'audio/ape', 'MAC \x96\x0f\0'],
  ['mts', 'video/mp2t', '\0\0\0\0G'.padEnd(196, '\xff') + 'G'],
  ['aif', 'audio/aiff', 'FORM\0\0\x10\0AIFF'],
])(
  'the format of a video or audio file is detected from its first bytes (%s, %s, row %#)',
  async (ext, mime, bytes) => {
    expect(await FileUploadHelper.getFileType(createFile(bytes))).toEqual({ ext, mime });
  },
);

it.each([
  ['an empty file', ''],
  ['a WebP picture', 'RIFF\0\0\0\0WEBP'],
  ['a phone’s photo', createMp4Header('heic')],
  ['an AVIF picture', createMp4Header('avif')],
  ['an incomplete video header', asf.slice(0, 9)],
  ['a text that starts like an aif file', 'FORMATION\t0 1\r\n'],
  ['a text that contains the mark of a mov file', 'The free kick'],
  ['a text that starts like an ape file and has a zero byte much later', 'MAC addresses'.padEnd(2000) + '\0'],
  ['a text with the letter G where mts files have it', 'The Goal'.padEnd(192) + 'Goal'],
])('pictures, texts and incomplete files aren’t mistaken for video or audio files (%s)', async (_, bytes) => {
  expect(await FileUploadHelper.getFileType(createFile(bytes))).toBeUndefined();
});

it('all built-in rules for detecting file formats are valid', () => {
  expect(FileUploadHelper.validateSignatures(FileSignatureRules)).toBe(true);
});

const fileType = { type: 'a', ext: 'a', mime: 'a/a' };
const createSignatureWith = (rule: object) => ({
  ...fileType,
  rules: [{ type: 'or' as const, rules: [rule as SignatureRule] }],
});

it.each<[string, Partial<FileSignature>, string, string?]>([
  ['no type', { rules: [] }, 'signature does not contain "type" field'],
  ['no rules', fileType, 'signature does not contain "rules" field'],
  [
    'no file extension',
    { type: 'a', rules: [{ type: 'or', ext: 'a', rules: [] }] },
    'signature does not contain "ext" field',
  ],
  ['no MIME type', { type: 'a', rules: [{ type: 'default', ext: 'a' }] }, 'signature does not contain "mime" field'],
  ['unknown rule type', createSignatureWith({ type: 'near' }), 'signature has invalid rule', 'rule type not supported'],
  [
    'group without rules',
    createSignatureWith({ type: 'and' }),
    'signature has invalid rule',
    'rule should contains "rules" field',
  ],
  [
    'comparison without bytes',
    createSignatureWith({ type: 'equal' }),
    'signature has invalid rule',
    'rule should contains "bytes" field',
  ],
])('an invalid rule for detecting a file format is reported (%s)', (_, signature, message, ruleMessage) => {
  const rules = ruleMessage && { rules: [{ message: ruleMessage }] };
  expect(FileUploadHelper.validateSignatures([signature])).toMatchObject([{ message, signature, ...(rules || {}) }]);
});
