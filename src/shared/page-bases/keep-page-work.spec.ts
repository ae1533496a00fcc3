import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { BaseHaveChanges } from './base-have-changes';
import { keepPageWork } from './keep-page-work';
import { keepUnsavedWork } from './keep-unsaved-work';
import { PendingSaves } from '~/core/api/pending-saves';
import { SetIsDisableGuard, SetupIsHaveChanges } from '~/core/layout/have-changes.actions';
import { HaveChangesState } from '~/core/layout/have-changes.state';
import { KeptWork } from '~/core/session/kept-work';
import { runOn } from '~/testing/platform';
import { setUpSignedIn } from '~/testing/signed-in';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class LongPage extends BaseHaveChanges {
  readonly text = signal('');
  override readonly isSaving = signal(false);
  readonly takeKept = keepPageWork(this, 'quizzes/7', () => this.text());

  override haveChanges() {
    return !!this.text();
  }
}

const unload = () => {
  window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  window.dispatchEvent(new Event('pagehide'));
  hide(true);
};
const hide = (isHidden: boolean) => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden);
  document.dispatchEvent(new Event('visibilitychange'));
};
const touch = (hasBeenActive: boolean) => vi.stubGlobal('navigator', { userActivation: { hasBeenActive } });

const work = () => {
  document.body.dispatchEvent(new Event('input', { bubbles: true }));
  vi.advanceTimersByTime(3_000);
};

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

type Desk = ReturnType<typeof setUp>;

it.each<[string, (desk: Desk) => void]>([
  ['the session ends', ({ endSession }) => (endSession(), unload())],
  ['the tab crashes in sight', work],
  ['it crashes again before anything is changed', () => vi.advanceTimersByTime(3_000)],
  ['a phone discards the hidden tab', () => hide(true)],
  ['a page that nobody has touched is loaded anew, so that the browser asks nothing', () => (touch(false), unload())],
  [
    'another window changes the team, and the frame closes the page unasked',
    ({ workIn, disableGuard, page }) => (workIn(2), disableGuard(), hide(true), page.destroy()),
  ],
])('gives back what was written before %s', (_, leave) => {
  const desk = setUp();
  leave(desk);
  expect(desk.reopen()).toBe('An hour of work');
  expect(desk.reopen()).toBeNull();
});

it.each<[string, (desk: Desk) => void]>([
  ['left it to the browser’s question', () => (touch(true), unload())],
  ['discarded it for a page load', ({ disableGuard }) => (disableGuard(), unload())],
  ['discarded it for another team', ({ disableGuard, workIn, page }) => (disableGuard(), workIn(2), page.destroy())],
  ['logged off', ({ endSession }) => (sessionStorage.clear(), endSession(), unload())],
  ['saved it while the tab was hidden', ({ text, page }) => (hide(true), text.set(''), page.destroy())],
  ['came back to the tab, and gave it up', ({ page }) => (hide(true), hide(false), page.destroy())],
  ['came back to the team, and gave it up', ({ workIn, page }) => (workIn(2), workIn(1), page.destroy())],
  ['saved it in sight', ({ save }) => (work(), save())],
])('keeps nothing of somebody who %s', (_, leave) => {
  const desk = setUp();
  leave(desk);
  expect(desk.reopen()).toBeNull();
});

it('keeps what nobody is asked about, whatever else was discarded for a page load', () => {
  const { disableGuard } = setUp();
  const comment = { teamId: 1, place: 'wall/comments/1', work: 'Half a comment', isAskedAbout: false };
  TestBed.runInInjectionContext(() => keepUnsavedWork(() => [comment]));
  disableGuard();
  unload();
  expect(KeptWork.take(comment)).toBe('Half a comment');
});

describe('on a phone', () => {
  const place = { teamId: 1, place: 'quizzes/7' };
  /** The next one has another tab. */
  const closeApp = () => sessionStorage.clear();
  const endSession = () => KeptWork.leaveDevice();

  it.each<[string, boolean, () => void]>([
    ['the phone has closed the app', true, closeApp],
    ['the session has ended', true, endSession],
    ['the session has ended and the app was closed', false, () => (endSession(), closeApp())],
    ['the person has signed out', false, () => KeptWork.forget()],
    ['somebody else has signed in', false, () => (closeApp(), KeptWork.openFor(2))],
    ['a month', false, () => vi.advanceTimersByTime(31 * 24 * 3_600_000)],
  ])('after %s it is still there: %s', (_, isThere, leave) => {
    runOn('android');
    KeptWork.openFor(1);
    KeptWork.put(place, ['An hour of work']);
    leave();
    KeptWork.openFor(1);
    expect(KeptWork.take(place)).toEqual(isThere ? ['An hour of work'] : null);
    expect(KeptWork.isThere()).toBe(false);
  });
});

it('has removed it once a save has arrived for which somebody waits who signs out', () => {
  const { text } = setUp();
  work();
  const reply = new Subject<void>();
  const saves = TestBed.inject(PendingSaves);
  saves.count(reply).subscribe({ complete: () => text.set('') });
  const signOut = vi.fn();
  saves.whenQuiet().subscribe(() => signOut(KeptWork.isThere()));
  reply.complete();
  vi.advanceTimersByTime(1);
  expect(signOut).toHaveBeenCalledExactlyOnceWith(false);
});

it('counts as lost once another window changes the team in which it is being saved', () => {
  const { page, workIn } = setUp();
  page.componentInstance.isSaving.set(true);
  work();
  expect(KeptWork.isUnsent()).toBe(false);
  workIn(2);
  expect(KeptWork.isUnsent()).toBe(true);
});

it('removes it when somebody else signs in', () => {
  const { endSession, reopen } = setUp();
  endSession();
  expect(reopen(2)).toBeNull();
  expect(reopen(1)).toBeNull();
});

it.each([
  ['where it is', 'DIALOGS.WORK_KEPT', () => undefined],
  ['that the tab had no room for it', 'DIALOGS.WORK_LOST', fillStorage],
])('says %s when another window changes the team', (_, key, prepare) => {
  const { workIn, errorToasts } = setUp();
  prepare();
  workIn(2);
  expect(errorToasts()).toEqual([key]);
});

function fillStorage() {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
}

function setUp() {
  const { store, hold, workIn, errorToasts } = setUpSignedIn([HaveChangesState]);
  KeptWork.openFor(1);
  const page = TestBed.createComponent(LongPage);
  const { text } = page.componentInstance;
  text.set('An hour of work');
  return {
    page,
    text,
    workIn,
    errorToasts,
    save: () => {
      text.set('');
      store.dispatch(new SetupIsHaveChanges(false));
      vi.advanceTimersByTime(1_000);
    },
    disableGuard: () => store.dispatch(new SetIsDisableGuard(true)),
    endSession: () => hold({ authState: { currentUserState: { current: null } } }),
    /** What the place holds for whoever opens it next. */
    reopen: (personId = 1) => {
      KeptWork.openFor(personId);
      workIn(1);
      return TestBed.createComponent(LongPage).componentInstance.takeKept();
    },
  };
}
