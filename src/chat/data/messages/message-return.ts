import { Injectable, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { compose } from '@ngxs/store/operators';
import { held, removeEcho } from './held-messages';
import type { MessagesContext } from './messages-state.model';
import { putBack } from './not-sent-entries';
import { ChatFilesRemoveFileAfterUpload } from '../chat-files.actions';
import { InitNotSentMessage, SendMessage } from '../chat-messages.actions';
import { FilesState } from '../uploads/files.state';
import { GuidHelper } from '~/core/helpers/guid.helper';
import { AttachedFile } from '~/core/models/attached-file';
import type { ChatMessage } from '~/core/models/chat-message';
import { serverNow } from '~/core/server-clock';
import { PlatformCapabilities } from '~/native/platform-capabilities';

/** Gives a person back what the server has refused. */
@Injectable({ providedIn: 'root' })
export class MessageReturn {
  private readonly store = inject(Store);

  takeBack(context: MessagesContext, { conversationId, uuid }: ChatMessage) {
    const refused = held(context.getState(), conversationId).find(
      message => message.uuid === uuid && message.isSendFailed,
    );
    if (!refused) return;
    return refused.giphyData ? this.sendAgain(context, refused) : this.returnToComposer(context, refused);
  }

  /** A GIF has no place in the composer. */
  private sendAgain({ setState, dispatch }: MessagesContext, refused: ChatMessage) {
    setState(removeEcho(refused));
    const fresh = {
      uuid: GuidHelper.getNew(),
      createTime: Math.floor(serverNow() / 1000),
      giphy: null,
      isSendFailed: false,
    };
    return dispatch(new SendMessage({ ...refused, ...fresh }));
  }

  private returnToComposer({ setState, dispatch }: MessagesContext, refused: ChatMessage) {
    const uuids = new Set(refused.attachments?.map(({ uuid }) => uuid));
    const files = this.store.selectSnapshot(FilesState.all).filter(({ uuid }) => uuids.has(uuid));
    setState(compose(removeEcho(refused), putBack({ ...refused, attachedFiles: files.map(asNew) })));
    return dispatch([
      ...files.map(file => new ChatFilesRemoveFileAfterUpload(file)),
      new InitNotSentMessage(refused.conversationId),
    ]);
  }
}

/** The server may have stored the message after all, and would take the file for that one. Phones hold it by its uuid. */
function asNew(file: AttachedFile) {
  return PlatformCapabilities.uploadsThroughPhone ? file : new AttachedFile({ ...file, uuid: GuidHelper.getNew() });
}
