import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { injectFilesWithUploadErrors } from './inject-files-with-upload-errors';
import { SendStatus } from '~/core/enums/chat';
import { Attachment } from '~/core/models/attachment';
import { createMessage } from '~/testing/chat';

const now = 1_800_000_000;
const uploadedFile = new Attachment({ uuid: 'there', content: '/api/File/Chat/there', status: SendStatus.Sent });
const createMissingFile = (size: number) => new Attachment({ uuid: 'awaited', size, status: SendStatus.NotSent });

beforeEach(() => vi.useFakeTimers({ now: now * 1000 }));
afterEach(() => vi.useRealTimers());

it.each([
  ['a new message', 0, 1_000, 10],
  ['a new message with a large file', 0, 5_000_000, 60],
  ['a message whose sender’s clock is fast', 300, 1_000, 10],
  ['an old message', -600, 1_000, 0],
])('a message shows a file as not uploaded if the file does not arrive in time (%s)', (_case, age, size, seconds) => {
  const message = signal(
    createMessage(1, { createTime: now + age, attachments: [uploadedFile, createMissingFile(size)] }),
  );
  const files = TestBed.runInInjectionContext(() => injectFilesWithUploadErrors(message));
  const getStatusesAfter = (time: number) => {
    TestBed.tick();
    vi.advanceTimersByTime(time);
    return files().map(({ status }) => status);
  };
  if (seconds) expect(getStatusesAfter(seconds * 1000 - 1)).toEqual([SendStatus.Sent, SendStatus.NotSent]);
  expect(getStatusesAfter(100)).toEqual([SendStatus.Sent, SendStatus.Error]);

  message.set(createMessage(1, { createTime: now + age, attachments: [uploadedFile, uploadedFile] }));
  expect(getStatusesAfter(60_000)).toEqual([SendStatus.Sent, SendStatus.Sent]);
});

it('the files of a message that could not be sent are shown as not uploaded', () => {
  const picture = new Attachment({ uuid: 'picture', content: 'blob:picture', status: SendStatus.NotSent });
  const message = signal(createMessage(1, { id: undefined, attachments: [picture], isSendFailed: true }));
  const files = TestBed.runInInjectionContext(() => injectFilesWithUploadErrors(message));
  expect(files()).toMatchObject([{ content: 'blob:picture', status: SendStatus.Error }]);
});
