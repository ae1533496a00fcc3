import { type Signal, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { distinctUntilChanged, map, of, startWith, switchMap, takeWhile, tap } from 'rxjs';
import { VideoStatus } from '~/core/enums/chat';
import { FileUrlHelper } from '~/core/helpers/file-url.helper';
import { askAgainAndAgain } from '~/files/data/ask-again-and-again';
import { LibraryFileApiService, type VideoState } from '~/files/data/library-file-api.service';

/** A question or an option. `content` is the path of its picture, or of its video’s poster. */
export interface MediaHolder {
  controls: { content: FormControl<any>; fileSystemEntryId: FormControl<number | null | undefined> };
}

export interface QuizVideo {
  status: VideoStatus;
  /** Where it plays from, once that is known. */
  source?: string;
}

const isUnderWay = ({ status }: QuizVideo) => [VideoStatus.Processing, VideoStatus.Uploading].includes(status);

/**
 * Follows the video of whatever `holder` is at the moment until the server has made it ready, and gives that holder its
 * poster. That is no edit, so it marks nothing as changed.
 */
export function followVideo(holder: Signal<MediaHolder | null>) {
  const api = inject(LibraryFileApiService);
  /** What is known stays known when the same video comes in another form. */
  const known = new Map<number, QuizVideo>();
  const follow = ({ controls: { content } }: MediaHolder, id?: number | null) => {
    if (!id) return of(null);
    return askAgainAndAgain(() => api.getVideoStatus(id)).pipe(
      tap(state => content.setValue(posterOf(id, state))),
      map(state => toVideo(id, state)),
      tap(video => known.set(id, video)),
      startWith(known.get(id) ?? { status: VideoStatus.Uploading }),
      takeWhile(isUnderWay, true),
    );
  };
  const followAll = (holder: MediaHolder) => {
    const { fileSystemEntryId } = holder.controls;
    return fileSystemEntryId.valueChanges.pipe(
      startWith(fileSystemEntryId.value),
      distinctUntilChanged(),
      switchMap(id => follow(holder, id)),
    );
  };
  return toSignal<QuizVideo | null>(
    toObservable(holder).pipe(switchMap(holder => (holder ? followAll(holder) : of(null)))),
  );
}

function toVideo(id: number, state: VideoState | null): QuizVideo {
  if (!state) return { status: VideoStatus.NotFound };
  return { status: state.videoStatus!, source: state.videoSource || FileUrlHelper.getPreviewVideoUrl(id) };
}

/** A video that is gone leaves its holder empty. */
function posterOf(id: number, state: VideoState | null) {
  return state && (state.posterSource || FileUrlHelper.getPreviewVideoThumbUrl(id));
}
