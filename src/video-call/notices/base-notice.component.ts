import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { type Observable, filter, takeUntil } from 'rxjs';
import { MissedVideoCallDetected } from '../data/video-call.actions';
import { IncomingToastAction } from '~/chat/data/chat.enums';
import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import { BaseToastComponent } from '~/core/toasts/base-toast.component';

/** What the notices have in common: they slide in, read their record from the toast's message, and report an answer. */
@Component({
  template: '',
  // Whoever is writing goes on doing so.
  host: { '(mousedown)': '$event.preventDefault()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export abstract class BaseNoticeComponent<Content> extends BaseToastComponent {
  private readonly actions$ = inject(Actions);
  private readonly destroyRef = inject(DestroyRef);
  private readonly leaving = toObservable(this.state).pipe(filter(state => state === 'removed'));

  protected override readonly motion = 'notice';
  protected readonly answers = IncomingToastAction;
  protected readonly record = readRecord<Content>(this.message());

  protected report(answer: IncomingToastAction, click: Event) {
    click.stopPropagation();
    this.toastPackage.triggerAction(answer);
  }

  /** Sounds until the notice begins to leave, which it does by itself when the call was missed. */
  protected announceCall(conversationId: number | undefined, sound: Observable<never>) {
    sound.pipe(takeUntil(this.leaving), takeUntilDestroyed(this.destroyRef)).subscribe();
    this.actions$
      .pipe(
        ofActionDispatched(MissedVideoCallDetected),
        filter(missed => missed.conversationId === conversationId),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => this.remove());
  }
}

export function initialsOf(name: string) {
  const [firstName, lastName] = name.trim().split(/\s+/);
  return PersonNameHelper.getInitials({ firstName, lastName });
}

function readRecord<Content>(json: string | null | undefined): Partial<Content> {
  try {
    return JSON.parse(json ?? '') ?? {};
  } catch (failure) {
    console.error(failure);
    return {};
  }
}
