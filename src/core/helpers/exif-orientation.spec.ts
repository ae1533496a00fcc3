import { readExifOrientation } from './exif-orientation';

const bigEndian = '4d4d002a 00000008 0002 010f00020000000100000000 011200030000000100060000';
const littleEndian = '49492a00 08000000 0100 120103000100000008000000';
const otherSegment = 'ffe0 0004 0000';

it.each([
  ['a big-endian header', jpeg(bigEndian), 6],
  ['a little-endian header', jpeg(littleEndian), 8],
  ['EXIF data after another segment', jpeg(bigEndian, otherSegment), 6],
  ['a file that ends within its header', jpeg(bigEndian).slice(0, 40), undefined],
  ['a JPEG without EXIF data', bytes(`ffd8 ${otherSegment} ffda`), undefined],
  ['a file of another type', bytes('89504e470d0a1a0a'), undefined],
  ['an empty file', new ArrayBuffer(0), undefined],
])('the orientation of a photo is read from its EXIF data, if there is any (%s)', (_case, file, orientation) => {
  expect(readExifOrientation(file)).toBe(orientation);
});

function jpeg(header: string, before = '') {
  return bytes(`ffd8 ${before} ffe1 0040 457869660000 ${header}`);
}

function bytes(hex: string) {
  return Uint8Array.from(hex.match(/[\da-f]{2}/g)!, byte => parseInt(byte, 16)).buffer;
}
