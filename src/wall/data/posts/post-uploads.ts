import { Injectable, inject } from '@angular/core';
import { patch } from '@ngxs/store/operators';
import { EMPTY, catchError, concat, concatMap, defer, from, ignoreElements, last, switchMap, tap } from 'rxjs';
import { PostEvents } from './post-events';
import type { WallContext } from './wall-changes';
import { DashboardPostApiService } from '../dashboard-post-api.service';
import {
  DashboardAddFilesUuidInSending,
  type DashboardPostNotSentFiles,
  DashboardRemoveFileAfterUpload,
  DashboardUploadFile,
} from '../dashboard.actions';
import { readyForUpload } from '../post-text/ready-for-upload';
import { Failures } from '~/core/api/failures';
import { SendStatus } from '~/core/enums/chat';
import type { AttachedFile } from '~/core/models/attached-file';
import { removeByUuid, updateItems } from '~/core/store/list-operators';

/** Sends the pictures that a text names by addresses of this page, once its post is saved. */
@Injectable({ providedIn: 'root' })
export class PostUploads {
  private readonly api = inject(DashboardPostApiService);
  private readonly events = inject(PostEvents);
  private readonly failures = inject(Failures);

  enqueue({ getState, patchState }: WallContext, added: AttachedFile[]) {
    const { files } = getState();
    patchState({ files: [...files, ...added.filter(({ uuid }) => !files.some(file => file.uuid === uuid))] });
  }

  /** Each waits for the one before, and none for its success. */
  sendWaiting(context: WallContext, { payload, savedText }: DashboardPostNotSentFiles) {
    const { getState, dispatch } = context;
    const { files, sendingFilesUuids } = getState();
    const waiting = files.filter(({ uuid }) => savedText.includes(uuid) && !sendingFilesUuids.includes(uuid));
    if (!waiting.length) return;
    dispatch(new DashboardAddFilesUuidInSending(waiting));
    const uploads = from(waiting).pipe(
      concatMap(file => dispatch(new DashboardUploadFile(payload, file)).pipe(catchError(() => EMPTY))),
    );
    // With the former addresses the next save would take the pictures out again.
    const arrival = defer(() => this.events.catchUp(context, payload));
    return concat(uploads, arrival).pipe(ignoreElements());
  }

  upload(context: WallContext, { payload, file }: DashboardUploadFile) {
    setStatus(context, file, SendStatus.Sending);
    return from(readyForUpload(file)).pipe(
      switchMap(ready => this.api.uploadFile(payload, ready)),
      last(null, null),
      tap({
        next: () => context.dispatch(new DashboardRemoveFileAfterUpload(file)),
        error: () => this.release(context, file),
      }),
      this.failures.say('DASHBOARD.PICTURE_NOT_SENT', { params: { name: file.name } }),
    );
  }

  remove({ setState }: WallContext, { uuid, path }: AttachedFile) {
    URL.revokeObjectURL(path!);
    setState(
      patch({ files: removeByUuid<AttachedFile>(uuid), sendingFilesUuids: uuids => uuids.filter(id => id !== uuid) }),
    );
  }

  /** From the moment that a text leaves, the server may have it, and want its pictures. */
  promise(context: WallContext, text: string) {
    const promised = context.getState().files.filter(({ uuid }) => text.includes(uuid));
    for (const file of promised) setStatus(context, file, SendStatus.Sending);
  }

  /** Drops what is named by no text any more, nor could be brought back by the Undo of an editor. */
  dropUnwanted(context: WallContext) {
    const { editedPostIds, files, unsavedPosts } = context.getState();
    if (editedPostIds.length) return;
    const isUnwanted = ({ uuid, status }: AttachedFile) =>
      status === SendStatus.NotSent && !unsavedPosts.some(({ comment }) => comment.includes(uuid));
    for (const file of files.filter(isUnwanted)) this.remove(context, file);
  }

  /** It goes again with the next save of its post. */
  private release(context: WallContext, file: AttachedFile) {
    setStatus(context, file, SendStatus.Error);
    const { sendingFilesUuids } = context.getState();
    context.patchState({ sendingFilesUuids: sendingFilesUuids.filter(uuid => uuid !== file.uuid) });
  }
}

function setStatus({ setState }: WallContext, { uuid }: AttachedFile, status: SendStatus) {
  setState(patch({ files: updateItems<AttachedFile>(file => file.uuid === uuid, { status }) }));
}
