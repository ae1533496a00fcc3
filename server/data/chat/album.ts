import { daysAgo } from '../time';
import type { Line, Talk } from './talk';

const [maya, samuel, tessa] = [101, 104, 112];

const kinds = [
  ['tallPicture', 'Photo', 'jpg'],
  ['smallPicture', 'Badge', 'png'],
  ['onePagePdf', 'Match sheet', 'pdf'],
  ['tallPicture', 'Line-up', 'jpg'],
  ['video', 'Clip', 'mp4'],
  ['text', 'Notes', 'txt'],
  ['sound', 'Chant', 'mp3'],
  ['office', 'Report', 'docx'],
] as const;

/** A file in each message. With those that `coach` saved elsewhere, the saved ones make sixty. */
export const album = (): Talk => ({
  id: 401,
  title: 'Last season',
  personIds: [maya, samuel, tessa],
  said: Array.from({ length: 120 }, (_, place): Line => {
    const [sample, name, extension] = kinds[place % kinds.length];
    const number = String(place + 1).padStart(3, '0');
    return [
      daysAgo(160 - place),
      [tessa, samuel, maya][place % 3],
      `From the archive, no. ${place + 1}`,
      { files: [[sample, `${name} ${number}.${extension}`]], savedBy: place < 57 ? [maya] : [] },
    ];
  }),
});
