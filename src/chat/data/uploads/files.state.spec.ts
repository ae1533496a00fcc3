import type { TestRequest } from '@angular/common/http/testing';
import { FilesState } from './files.state';
import { ChatFilesPostNotSentFiles } from '../chat-files.actions';
import * as ChatMessagesActions from '../chat-messages.actions';
import { MessageType, SendStatus } from '~/core/enums/chat';
import { PlatformKind } from '~/core/enums/layout';
import { HubAddMessage, HubUpdateFiles, HubUpdateMessage } from '~/hub/hub.actions';
import { aFile, breakOff, setUpOpenChat, storedCopy } from '~/testing/open-chat';
import { runOn } from '~/testing/platform';

const attach = (name: string) => new ChatMessagesActions.AttachFileToNotSentMessage(1, aFile(name));
const refuse = (upload: TestRequest) => upload.flush(null, { status: 413, statusText: 'Too large' });
const modelOf = ({ request }: TestRequest) => JSON.parse(request.body.get('model'));

describe('files on the web', () => {
  function sendFiles(...names: string[]) {
    const chat = setUpOpenChat();
    chat.store.dispatch(names.map(attach));
    chat.send();
    const statuses = () => chat.held()[1].attachments!.map(({ status }) => status);
    return { ...chat, statuses, post: chat.request('Message/Send') };
  }

  it('go up after their message, one at a time and once, and past one that fails', () => {
    const { store, post, request, requestsTo, held, statuses, switchTo } = sendFiles('a', 'b', 'c');
    expect(post.request.body).toMatchObject({ attachedFiles: [], attachments: Array(3).fill({ content: null }) });
    expect(held()[1].attachments![0].content).toMatch(/^blob:/);
    expect(requestsTo('Chat/Upload')).toEqual([]);

    store.dispatch(new HubAddMessage(storedCopy(post, 2)));
    post.flush(null);
    switchTo(2);
    const names = [true, false, true].map(succeeds => {
      const upload = request('Chat/Upload');
      if (succeeds) upload.flush(null);
      else refuse(upload);
      return modelOf(upload).name;
    });
    expect(names).toEqual(['a', 'b', 'c']);
    expect(statuses()).toEqual([undefined, SendStatus.Error, undefined]);
    expect(store.selectSnapshot(FilesState.all)).toMatchObject([{ name: 'b', status: SendStatus.Error }]);
    expect(store.selectSnapshot(FilesState.sendingFilesUuids)).toEqual(['uuid-b']);

    store.dispatch(new ChatFilesPostNotSentFiles());
    expect(requestsTo('Chat/Upload')).toEqual([]);
  });

  it('go up without a word from the hub, and a failure still shows on the copy that comes later', () => {
    const { store, post, request, statuses } = sendFiles('a');
    post.flush(null);
    refuse(request('Chat/Upload'));
    store.dispatch(new HubAddMessage(storedCopy(post, 2)));
    expect(statuses()).toEqual([SendStatus.Error]);
  });

  it('wait while there is no line, and go up when it is back within ten seconds', () => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const { post, request, requestsTo, statuses } = sendFiles('a', 'b');
    const loseLine = (pause: number) => {
      breakOff(request('Chat/Upload'));
      vi.advanceTimersByTime(pause - 1);
      expect(requestsTo('Chat/Upload')).toEqual([]);
      vi.advanceTimersByTime(1);
    };
    post.flush(null);
    loseLine(1000);
    request('Chat/Upload').flush(null);
    [1000, 3000, 6000].forEach(loseLine);
    breakOff(request('Chat/Upload'));
    expect(statuses()).toEqual([undefined, SendStatus.Error]);
  });

  it('go up when a message whose post failed turns out to be stored', () => {
    const { store, post, request, requestsTo } = sendFiles('a');
    breakOff(post);
    expect(requestsTo('Chat/Upload')).toEqual([]);
    store.dispatch(new HubUpdateMessage(storedCopy(post, 2)));
    expect(modelOf(request('Chat/Upload')).name).toBe('a');
  });

  it('are let go of when the server has them, and not before', () => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const revoke = vi.spyOn(URL, 'revokeObjectURL');
    const { store, post, request, held } = sendFiles('a');
    const copy = storedCopy(post, 2);
    store.dispatch(new HubAddMessage(copy));
    post.flush(null);
    request('Chat/Upload').flush(null);
    const [local] = held()[1].attachments!;
    store.dispatch(new HubUpdateMessage(held()[1]));
    vi.advanceTimersByTime(600_000);
    expect(revoke).not.toHaveBeenCalledWith(local.content);

    store.dispatch(new HubUpdateMessage({ ...copy, attachments: [{ ...local, content: '/api/File/Chat/a' }] }));
    vi.advanceTimersByTime(600_000);
    expect(revoke).toHaveBeenCalledWith(local.content);
  });

  it('are taken once by two runs that start together', () => {
    const { store, request } = setUpOpenChat();
    store.dispatch([new HubUpdateFiles([aFile('a')]), new HubUpdateFiles([aFile('a')])]);
    request('Chat/Upload').flush(null);
    expect(store.selectSnapshot(FilesState.all)).toEqual([]);
  });
});

describe('files on a phone', () => {
  const stored = (name: string) => ({ uuid: `uuid-${name}`, name, type: 'text/plain', status: SendStatus.Sent });

  function setUp() {
    runOn(PlatformKind.android);
    const chat = setUpOpenChat();
    const handOver = (name: string) => {
      chat.store.dispatch(attach(name));
      chat.request('File/PostExpectedAttachment').flush(stored(name));
    };
    return { ...chat, handOver };
  }

  it('are handed over when attached, withdrawn when removed, and confirmed before their message', () => {
    const { store, handOver, draft, send, request, requestsTo } = setUp();
    handOver('a');
    handOver('b');
    store.dispatch(new ChatMessagesActions.RemoveAttachedFileInNotSentMessage(draft().attachedFiles![0]));
    expect(request('File/RemoveExpectedAttachment').request.body.name).toBe('a');

    send();
    expect(requestsTo('Message/Send')).toEqual([]);
    request('File/ConfirmExpectedAttachments').flush([stored('b')]);
    const post = request('Message/Send');
    post.flush(null);
    expect(post.request.body.attachments).toMatchObject([{ uuid: 'uuid-b' }]);
    expect(requestsTo('Chat/Upload')).toEqual([]);
  });

  it('tell when one could not be handed over', () => {
    const { store, draft, request, errorToasts } = setUp();
    store.dispatch(attach('a'));
    breakOff(request('File/PostExpectedAttachment'));
    expect([draft().attachedFiles, errorToasts()]).toEqual([[], ['CHAT.FAILURES.ATTACH']]);
  });

  it('come back with their message, in front of what was written since, when the confirmation fails', () => {
    const { store, handOver, draft, type, send, request, errorToasts, dispatchedOf } = setUp();
    handOver('a');
    store.dispatch(new ChatMessagesActions.ChangeTypeOfNotSentMessage(1, MessageType.Acknowledge));
    const outcome = send('First');
    type('Second');
    handOver('b');
    breakOff(request('File/ConfirmExpectedAttachments'));

    expect([outcome(), errorToasts()]).toEqual(['failed', ['CHAT.FAILURES.SEND_FILES']]);
    expect(draft().attachedFiles!.map(({ name }) => name)).toEqual(['a', 'b']);
    expect(dispatchedOf(ChatMessagesActions.InitNotSentMessage)).toHaveLength(2);
    send();
    request('File/ConfirmExpectedAttachments').flush([stored('a'), stored('b')]);
    expect(request('Message/Send').request.body).toMatchObject({
      body: 'First<br>Second',
      messageType: MessageType.Acknowledge,
    });
  });

  it.each([[[]], [[{ ...stored('voice'), status: SendStatus.NotSent }]]])(
    'send a recording after its message when the confirmation is %j',
    confirmed => {
      const { store, request } = setUp();
      const recording = aFile('voice');
      store.dispatch(new ChatMessagesActions.SendVoiceMessage(1, recording));
      request('File/ConfirmExpectedAttachments').flush(confirmed);
      request('Message/Send').flush(null);
      expect(request('Chat/Upload').request.body.file).toBe(recording.file);
    },
  );
});
