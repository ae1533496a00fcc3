import { type FileSignature, type SignatureRule, toHex } from './file-signature';

const hexOf = (text: string) => toHex([...text].map(character => character.charCodeAt(0)));
const at = (start: number, text: string): SignatureRule => ({
  type: 'equal',
  start,
  end: start + text.length,
  bytes: hexOf(text),
});
const notAt = (start: number, text: string): SignatureRule => ({ ...at(start, text), type: 'notEqual' });
const oneOf = (...rules: SignatureRule[]): SignatureRule => ({ type: 'or', rules });
const allOf = (...rules: SignatureRule[]): SignatureRule => ({ type: 'and', rules });
const gives = (ext: string, mime: string, rule: SignatureRule) => ({ ...rule, ext, mime });
const format = (ext: string, mime: string, ...rules: SignatureRule[]) => ({ type: ext, ext, mime, rules });

const otherwise: SignatureRule = { type: 'default' };
/** For marks that are words as well: "The free kick" is no film. */
const isNoText: SignatureRule = { type: 'binary' };

const asfStream = (bytes: string): SignatureRule => ({ type: 'contains', start: 10, end: 1024, bytes });
const asfAudio = asfStream('409e69f84d5bcf11a8fd00805f5c442b');
const asfVideo = asfStream('c0ef19bc4d5bcf11a8fd00805f5c442b');

/** Photos come in the container of MP4 too. */
const pictureBrands = ['heic', 'heix', 'mif1', 'msf1', 'avif', 'avis'];

const mp4Brands = oneOf(
  ...['mp41', 'mp42', 'isom', 'iso2', 'mmp4'].map(brand => at(8, brand)),
  allOf(at(8, 'M4V'), at(16, 'M4V M4A ')),
  gives('m4v', 'video/mp4', at(8, 'M4V')),
  gives('m4a', 'audio/mp4', at(8, 'M4A')),
  gives('m4p', 'audio/mp4a-latm', at(8, 'M4P')),
  gives('m4b', 'audio/mp4a-latm', at(8, 'M4B')),
  gives('3g2', 'video/3gpp2', at(8, '3g2')),
  gives('3gp', 'video/3gpp', at(8, '3g')),
  at(8, 'dash'),
  { ...otherwise, mime: 'video/mpeg4-generic' },
);

const mpegStartCodes = Array.from({ length: 16 }, (_, index) => at(3, String.fromCharCode(0xb0 + index)));

/** The order counts where two fit: mov before mp4, opus before ogg. */
export const FileSignatureRules: readonly FileSignature[] = [
  format(
    'mov',
    'video/quicktime',
    oneOf(
      ...['ftypqt  ', 'moov', 'mdat', 'pnot'].map(atom => at(4, atom)),
      ...['free', 'wide', 'skip'].map(atom => allOf(at(4, atom), isNoText)),
    ),
  ),
  format(
    'mp4',
    'video/mp4',
    oneOf(
      at(0, '3gp5'),
      allOf(at(0, '\0\0\0'), at(4, 'ftyp'), ...pictureBrands.map(brand => notAt(8, brand)), mp4Brands),
    ),
  ),
  {
    type: 'riff',
    rules: [
      at(0, 'RIFF'),
      oneOf(
        gives('avi', 'video/x-msvideo', at(8, 'AVI')),
        gives('wav', 'audio/x-wav', at(8, 'WAVE')),
        gives('qcp', 'audio/qcelp', at(8, 'QLCM')),
      ),
    ],
  },
  format('mid', 'audio/midi', at(0, 'MThd')),
  format('mkv', 'video/x-matroska', at(0, '\x1a\x45\xdf\xa3')),
  format(
    'asf',
    'application/vnd.ms-asf',
    at(0, '\x30\x26\xb2\x75\x8e\x66\xcf\x11\xa6\xd9'),
    oneOf(gives('wmv', 'video/x-ms-wmv', asfVideo), gives('wma', 'audio/x-ms-wma', asfAudio), otherwise),
  ),
  format('mpg', 'video/mpeg', at(0, '\0\0\x01'), oneOf(...mpegStartCodes)),
  format('mp3', 'audio/mpeg', oneOf(at(0, 'ID3'), at(0, '\xff\xfb'))),
  format('opus', 'audio/opus', at(28, 'OpusHead')),
  format(
    'ogg',
    'audio/ogg',
    at(0, 'OggS'),
    oneOf(
      gives('ogv', 'video/ogg', at(28, '\x80theora')),
      gives('ogm', 'video/ogg', at(28, '\x01video\0')),
      gives('oga', 'audio/ogg', at(28, '\x7fFLAC')),
      gives('spx', 'audio/ogg', at(28, 'Speex  ')),
      gives('ogg', 'audio/ogg', at(28, '\x01vorbis')),
      gives('ogx', 'application/ogg', otherwise),
    ),
    notAt(28, 'OpusHead'),
  ),
  format('flac', 'audio/x-flac', at(0, 'fLaC')),
  format('ape', 'audio/ape', at(0, 'MAC '), isNoText),
  format('wv', 'audio/wavpack', at(0, 'wvpk')),
  format('amr', 'audio/amr', at(0, '#!AMR\n')),
  format('flv', 'video/x-flv', at(0, 'FLV\x01')),
  format('mts', 'video/mp2t', at(4, 'G'), oneOf(at(192, 'G'), at(196, 'G')), isNoText),
  format('aif', 'audio/aiff', at(0, 'FORM'), isNoText),
  format('mpc', 'audio/x-musepack', oneOf(at(0, 'MP+'), at(0, 'MPCK'))),
];
