import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { type Observable, defer, of, throwError } from 'rxjs';
import { type Creation, SingleCreation } from './single-creation';

interface Note {
  id: number;
  text: string;
}

const lost = () => throwError(() => new HttpErrorResponse({ status: 0 }));
const refused = () => throwError(() => new HttpErrorResponse({ status: 400 }));

/** A server that keeps what it is sent, whatever becomes of its replies. */
function setUp() {
  const stored: Note[] = [{ id: 1, text: 'Bring shirts' }];
  let reply: <Value>(value: Value) => Observable<Value> = of;
  const steps: Creation<string, Note> = {
    knownIds: () => stored.map(({ id }) => id),
    create: text =>
      defer(() => {
        const note = { id: stored.length + 1, text };
        stored.push(note);
        return reply(note);
      }),
    find: (text, isNew) => of(stored.find(note => isNew(note) && note.text === text)),
    update: (text, note) =>
      defer(() => {
        Object.assign(note, { text });
        return reply(note);
      }),
  };
  const notes = TestBed.runInInjectionContext(() => new SingleCreation<string, Note>());
  const press = (text: string, otherSteps: Partial<typeof steps> = {}, key = 'draft') => {
    let answer: Note | undefined;
    notes.store(key, text, { ...steps, ...otherSteps }).subscribe({ next: note => (answer = note), error: () => null });
    return answer?.id;
  };
  return {
    notes,
    press,
    texts: () => stored.slice(1).map(({ text }) => text),
    use: (next: typeof reply) => (reply = next),
  };
}

it('finds what has arrived without an answer, though an older record reads the same', () => {
  const { press, texts, use } = setUp();
  use(lost);
  expect(press('Bring shirts')).toBeUndefined();
  use(of);
  expect(press('Bring shirts')).toBe(2);
  expect(texts()).toEqual(['Bring shirts']);
  expect(press('Bring shirts')).toBe(3);
});

it('sends what was changed since as an update, until one is answered', () => {
  const { press, texts, use } = setUp();
  use(lost);
  press('Bring shirts');
  press('Bring shirts and balls');
  use(of);
  // Back at the first text, which the server no longer has.
  expect(press('Bring shirts')).toBe(2);
  expect(texts()).toEqual(['Bring shirts']);
});

it('creates it anew once it has been deleted', () => {
  const { press, texts, use } = setUp();
  use(lost);
  press('Bring shirts');
  use(of);
  press('Bring balls', { update: () => throwError(() => new HttpErrorResponse({ status: 404 })) });
  expect(press('Bring balls')).toBe(3);
  expect(texts()).toEqual(['Bring shirts', 'Bring balls']);
});

it('takes what the hub has brought for the answer', () => {
  const { press, use } = setUp();
  use(lost);
  expect(press('Bring shirts', { arrived: (text, isNew) => [{ id: 2, text }].find(isNew) })).toBe(2);
});

it('creates nothing while it can’t look', () => {
  const { press, texts, use } = setUp();
  use(lost);
  press('Bring shirts');
  use(of);
  press('Bring shirts', { find: lost });
  expect(texts()).toEqual(['Bring shirts']);
});

it('creates anew after a refusal, in another draft, and once the draft is forgotten', () => {
  const { notes, press, texts, use } = setUp();
  press('refused', { create: refused });
  use(lost);
  press('refused');
  use(of);
  press('refused', {}, 'another draft');
  notes.forget('draft');
  press('refused');
  expect(texts()).toEqual(['refused', 'refused', 'refused']);
});
