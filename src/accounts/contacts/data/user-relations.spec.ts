import { ChangeGuard, CreateRelation, LoadRelations, ResetRelations, UpdateRelation } from './user-relations.actions';
import { UserRelationsSelectors } from './user-relations.selectors';
import { UserRelationsState } from './user-relations.state';
import { Relation } from '~/core/models/relation';
import { setUpSignedIn } from '~/testing/signed-in';

const mother = new Relation({ id: 10, personId: 1, relationId: 20, isGuardian: true });
const father = new Relation({ id: 11, personId: 21, relationId: 1, isGuardian: false });

function setUp() {
  const session = setUpSignedIn([UserRelationsState]);
  const { store, answer } = session;
  store.dispatch(new LoadRelations(1));
  answer('Relation/1', [mother, father]);
  const { userRelations, status } = UserRelationsSelectors;
  return { ...session, contacts: store.selectSignal(userRelations), status: store.selectSignal(status) };
}

it('holds only the contacts of whoever was asked for last', () => {
  const { store, answer, contacts, status } = setUp();
  store.dispatch(new LoadRelations(2));
  expect(contacts()).toEqual([]);
  store.dispatch(new LoadRelations(3));
  answer('Relation/3', null, 204);
  answer('Relation/2', [mother]);
  expect([contacts(), status()]).toEqual([[], 'loaded']);

  store.dispatch([new LoadRelations(2), new ResetRelations()]);
  answer('Relation/2', [mother]);
  expect(contacts()).toEqual([]);

  store.dispatch(new LoadRelations(2));
  answer('Relation/2', null, 500);
  expect([contacts(), status()]).toEqual([[], 'failed']);
});

it('keeps late changes of one owner out of the list of the next', () => {
  const { store, http, answer, contacts } = setUp();
  store.dispatch([new CreateRelation(new Relation()), new LoadRelations(2)]);
  answer('Relation/2', [{ ...father, isGuardian: true }]);
  store.dispatch(new UpdateRelation(new Relation({ ...mother, requestOwnerId: 1 })));
  for (const request of http.match('/api/Relation')) request.flush(mother);
  expect(contacts()).toEqual([{ ...father, isGuardian: true }]);
});

it.each([
  { title: 'two are chosen', first: mother, last: father, replies: [true, true] },
  { title: 'one is chosen, and the one before removed', first: father, last: mother, replies: [true, false] },
])('the guardian who was chosen last stays when $title quickly', ({ first, last, replies }) => {
  const { store, answer, contacts } = setUp();
  store.dispatch([new ChangeGuard(first), new ChangeGuard(last)]);
  [first, last].forEach(({ id }, index) => answer('Relation/ChangeGuardian', { id, isGuardian: replies[index] }));
  expect(contacts().map(({ isGuardian }) => isGuardian)).toEqual([false, true]);
});

it('a change of a contact leaves the guardian who was chosen just before', () => {
  const { store, http, answer } = setUp();
  store.dispatch([new ChangeGuard(father), new UpdateRelation(father), new UpdateRelation(mother)]);
  answer('Relation/ChangeGuardian', { ...father, isGuardian: true });
  const sent = [father, mother].map(() => {
    const update = http.expectOne('/api/Relation');
    update.flush(update.request.body);
    return update.request.body as Relation;
  });
  expect(sent).toMatchObject([
    { id: father.id, isGuardian: true },
    { id: mother.id, isGuardian: false },
  ]);
});

it.each([
  ['Relation/ChangeGuardian', new ChangeGuard(father), { id: 11, isGuardian: true, personId: 7 }, [false, true]],
  ['Relation/ChangeGuardian', new ChangeGuard(mother), { id: 10, isGuardian: false }, [false, false]],
  ['Relation', new UpdateRelation(father), { ...father, isGuardian: true }, [false, true]],
  ['Relation', new UpdateRelation(father), { ...father }, [true, false]],
])('%s leaves at most one guardian, and every entry its pair (%#)', (path, action, reply, marks) => {
  const { store, answer, contacts } = setUp();
  store.dispatch(action);
  answer(path, reply);
  expect(contacts()).toEqual([mother, father].map((contact, index) => ({ ...contact, isGuardian: marks[index] })));
});
