import { Contact } from './contact';

it.each([
  [
    'two names',
    { firstName: 'ann', lastName: 'Lee', programIds: [1] },
    { name: 'ann Lee', initials: 'aL', firstLetter: 'A', isActive: true },
  ],
  [
    'an emoji',
    { firstName: '🦊fox', programIds: [] },
    { name: '🦊fox', initials: '🦊', firstLetter: '🦊', isActive: false },
  ],
  ['no name', { firstName: null as never }, { name: '', initials: '', firstLetter: '', isActive: false }],
])(
  'the initials and the alphabetical group of a contact are taken from the person’s names (%s)',
  (_, record, derived) => {
    expect(new Contact(record)).toMatchObject(derived);
  },
);
