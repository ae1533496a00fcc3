import { findRepeatedEmailIndexes } from './new-user-email';
import { canUserBeInvited, createPersonMatcher, isSameUsersFilter, hasInvitableUser } from './user-rows';
import { PersonProgramStatus } from '~/core/enums/people';
import { PersonListEntry } from '~/shared/people/person-list-entry';

it.each([
  ['not active, with an email', 'a@club.example', PersonProgramStatus.InviteNotSent, true],
  ['already active', 'a@club.example', PersonProgramStatus.Active, false],
  ['without an email', '', PersonProgramStatus.OnRecordOnly, false],
])(
  'only users who have an email and aren’t active yet can be invited (%s)',
  (_, email, personProgramStatus, expected) => {
    expect(canUserBeInvited(new PersonListEntry({ email, personProgramStatus }))).toBe(expected);
  },
);

it.each([
  ['no new user has an email', [1], false],
  ['a new user has an email', [1, 2], true],
  ['the filter hides a new user', [1, 3], true],
])(
  'invitations are offered if a new user has an email, or is hidden by a filter and may have one (%s)',
  (_, ids, expected) => {
    const listed = [new PersonListEntry({ id: 1 }), new PersonListEntry({ id: 2, email: 'b@club.example' })];
    expect(hasInvitableUser(ids, listed)).toBe(expected);
  },
);

it.each([
  ['same email and role', { firstName: 'Ada', lastName: 'Lind', email: 'ADA@club.example ', role: 7 }, true],
  ['same email, other role', { firstName: 'Ada', lastName: 'Berg', email: 'ada@club.example', role: 8 }, false],
  ['same name, one without email', { firstName: 'Ada', lastName: 'Berg', email: '', role: 7 }, false],
  ['same name, both without email', { firstName: ' Ben', lastName: 'Berg', email: null, role: 8 }, true],
])(
  'the client finds the users it has created by email and role, or by name if they have no email (%s)',
  (_, enteredUser, expected) => {
    const createdUsers = [
      { firstName: 'Ada', lastName: 'Berg', email: 'ada@club.example', roleId: 7 },
      { firstName: 'Ben', lastName: 'Berg', roleId: 7 },
    ];
    expect(createPersonMatcher(createdUsers)(enteredUser)).toBe(expected);
  },
);

it.each([
  ['same roles in another order', { items: [2, 1], defaultItems: ['Active'] }, true],
  ['fewer roles', { items: [1], defaultItems: ['Active'] }, false],
  ['another status', { items: [1, 2], defaultItems: ['Locked'] }, false],
])('two filters of the users page are equal if they contain the same roles and statuses (%s)', (_, value, expected) => {
  expect(isSameUsersFilter(value, { items: [1, 2], defaultItems: ['Active'] })).toBe(expected);
});

it('of several new users with the same email, only the first one is shown without an error', () => {
  expect([...findRepeatedEmailIndexes(['', 'a@x', 'b@x', null, 'A@X', '', 'a@x'])]).toEqual([1]);
});
