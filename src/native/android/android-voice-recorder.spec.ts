import { AndroidVoiceRecord } from './android-voice-recorder';
import type { FileSystemPlugin } from '~/native/plugins/shell-plugins';

function setUp(file = async () => new File([], 'voice_message.aac')) {
  const media = { startRecord: vi.fn(), stopRecord: vi.fn(), release: vi.fn() };
  const create = vi.fn(() => media);
  const files: Partial<FileSystemPlugin> = {
    dataDirectory: 'file:///data/',
    createFile: async () => {},
    resolveDirectoryUrl: async url => ({ url }),
    getFile: async () => ({ file }),
  };
  return { media, create, record: new AndroidVoiceRecord(files as FileSystemPlugin, { create }) };
}

it('the recorder of an Android phone is released when a voice message is finished or cancelled', async () => {
  const { record, create, media } = setUp();
  await record.start();
  expect(create).toHaveBeenCalledWith('/data/voice_message.aac');
  expect((await record.stop()).name).toBe('voice_message.aac');

  await record.start();
  record.cancel();
  expect(media.release).toHaveBeenCalledTimes(2);
  await expect(record.stop()).rejects.toThrow('Nothing was recorded');
});

it('the recorder of an Android phone is released even if the file of the voice message can’t be read', async () => {
  const { record, media } = setUp(() => Promise.reject({ code: 4 }));
  await record.start();

  await expect(record.stop()).rejects.toThrow('Could not read the recording (code 4)');
  expect(media.release).toHaveBeenCalledOnce();
});

it('a voice message on Android isn’t recorded if it is cancelled while its file is being created', async () => {
  const { record, create } = setUp();
  const starting = record.start();
  record.cancel();

  await expect(starting).rejects.toThrow();
  expect(create).not.toHaveBeenCalled();
});
