import { AttachmentFileTypeHelper } from './attachment-file-type.helper';
import type { AttachmentsSearchModel } from './attachments-search-model';
import { ChatAttachmentEntry } from './chat-attachment-entry';
import { ChatAttachmentHelper } from './chat-attachment.helper';
import { MediaType, SendStatus } from '~/core/enums/chat';
import { FileKind } from '~/core/enums/files';
import { ImageOrientationHelper } from '~/core/helpers/image-orientation.helper';

afterEach(() => vi.restoreAllMocks());

describe('a chosen file', () => {
  const ofSize = (size: number) => Object.defineProperty(new File(['text'], 'a.txt'), 'size', { value: size });

  it('may have 20 MB and no byte more', async () => {
    await expect(ChatAttachmentHelper.convertFile(ofSize(20_971_520))).resolves.toMatchObject({
      mediaType: MediaType.Text,
      status: SendStatus.NotSent,
    });
    await expect(ChatAttachmentHelper.convertFile(ofSize(20_971_521))).rejects.toThrow('must not exceed 20 Mb');
  });

  it.each([
    ['scan.tif', 'image/tiff', 'text', { mediaType: MediaType.Doc, type: 'image/tiff', fileExtension: 'tif' }],
    ['README', '', 'text', { mediaType: MediaType.Doc, fileExtension: undefined }],
    ['a.png', 'image-uri', 'text', { mediaType: MediaType.ImageUri }],
    ['chant.txt', 'text/plain', 'RIFF0000WAVEfmt ', { mediaType: MediaType.Audio, fileExtension: 'wav' }],
  ])('is known by its bytes, else by its name: %s', async (name, type, bytes, fields) => {
    expect(await ChatAttachmentHelper.convertFile(new File([bytes], name, { type }))).toMatchObject(fields);
  });

  it('is turned upright when it is a picture', async () => {
    const blob = new Blob();
    vi.spyOn(ImageOrientationHelper.prototype, 'rotate').mockResolvedValue({ blob, width: 3, height: 4 });
    const attached = await ChatAttachmentHelper.convertFile(new File(['text'], 'kit.JPG'));
    expect(attached).toMatchObject({ mediaType: MediaType.Image, name: 'kit.JPG', width: 3, height: 4 });
    expect(attached.file).toBe(blob);
  });

  it.each([
    ['image/TIFF', FileKind.Image],
    ['audio/mpeg', FileKind.Video],
    ['audio/wav', FileKind.Audio],
    ['application/vnd.ms-powerpoint', FileKind.Other],
    ['pdf', FileKind.Other],
  ])('of the type %s is of the kind %i', (mimeType, kind) => {
    expect(AttachmentFileTypeHelper.getFileTypeByContentType(mimeType)).toBe(kind);
  });
});

describe('a new attachment', () => {
  const entry = (key: number, id = key) =>
    new ChatAttachmentEntry({ id, updateTime: key, fileSize: -key, name: ` ${'aBcDeF'[key]}`, fileType: FileKind.Pdf });

  it.each<[string, Partial<AttachmentsSearchModel>, number[], number, (number | 'new')[]]>([
    ['comes after its equals when the greatest is first', {}, [4, 2, 1], 2, [4, 2, 'new', 1]],
    ['comes before its equals when the least is first', { direction: 'asc' }, [1, 2, 4], 2, [1, 'new', 2, 4]],
    ['is sorted by name, in any case', { sort: 'name', direction: 'asc' }, [0, 3], 2, [0, 'new', 3]],
    ['is sorted by size', { sort: 'fileSize' }, [1, 4], 2, [1, 'new', 4]],
    ['ends a list that is whole', { limit: 3 }, [4, 2], 1, [4, 2, 'new']],
    ['waits for its page', { limit: 2 }, [4, 2], 1, [4, 2]],
    ['enters a full page that it belongs to', { limit: 2 }, [4, 2], 3, [4, 'new', 2]],
    ['stays out when its kind is not asked for', { fileEntryTypes: [FileKind.Image] }, [], 1, []],
  ])('%s', (_case, fields, keys, key, order) => {
    const search = { ...ChatAttachmentHelper.getDefaultSearchModel(1), ...fields };
    const held = keys.map(key => entry(key));
    const list = ChatAttachmentHelper.addAttachments(search, [entry(key, 99)], held);
    expect(list.map(({ id }) => (id === 99 ? 'new' : id))).toEqual(order);
  });
});
