import { sharerOf } from './entry-sharer';
import { Contact } from '~/core/models/contact';

const maya = new Contact({ id: 1, firstName: 'Maya', programIds: [5] });
const leaver = new Contact({ id: 2, firstName: 'Leo', programIds: [6] });
const entry = { programId: 5, personId: 9, personFirstName: 'Olga' };

it.each([
  ['its sharer', 1, 'Maya'],
  ['nobody by name when its sharer has left', 2, ''],
  ['nobody by name when its sharer is gone', 3, ''],
  ['its owner when it only lies in a shared folder', undefined, 'Olga'],
])('an entry shows %s', (_, sharedByPersonId, name) => {
  expect(sharerOf({ ...entry, sharedByPersonId }, [leaver], [maya]).name).toBe(name);
});
