import { UpdateFormValue, withNgxsFormPlugin } from '@ngxs/form-plugin';
import * as GroupMembershipActions from './group-membership.actions';
import { GroupMembershipState } from './group-membership.state';
import * as UserContactsActions from './user-contacts.actions';
import { UserContactsState } from './user-contacts.state';
import * as UserActions from './user.actions';
import { UserSelectors } from './user.selectors';
import { UserState } from './user.state';
import { GroupKind, PersonProgramStatus } from '~/core/enums/people';
import dayjs from '~/core/helpers/dayjs';
import { Relation } from '~/core/models/relation';
import { setUpSignedIn } from '~/testing/signed-in';

const jonas = {
  id: 7,
  firstName: 'Jonas',
  email: 'jonas@club.example',
  shirt: 9,
  teamPerson: { roleId: 3, status: PersonProgramStatus.Active },
};
const mother = { id: 70, personId: 7, relationId: 8, relationship: 'Parent', isGuardian: true } as const;
const uncle = { id: 71, personId: 9, relationId: 7, relationship: 'Other', email: 'erik@club.example' } as const;
const groups = [
  { id: 1, name: 'Everyone', groupType: GroupKind.Program, personIds: [7, 8] },
  { id: 2, name: 'Keepers', groupType: GroupKind.Custom, personIds: [7] },
  { id: 3, name: 'Drivers', groupType: GroupKind.Custom, personIds: [8] },
];
const team = 'GROUPS.TEAM_GROUPS';
const closing = ['[User] Clear user data', '[User] Close user'];

function setUp(person: { id: number; [field: string]: unknown } = jonas) {
  const session = setUpSignedIn([UserState, GroupMembershipState, UserContactsState], [withNgxsFormPlugin()]);
  const { store, agreeOnTeam, answer, dispatched, types } = session;
  const open = (shown: typeof person, contacts: object[] = []) => {
    store.dispatch([
      new UserActions.LoadProgramUser(shown.id),
      new GroupMembershipActions.LoadListWithMembers(shown.id),
    ]);
    answer(`AdminkelPerson/${shown.id}`, shown);
    answer(`Relation/${shown.id}`, contacts);
    answer('GroupList/Get', groups);
    dispatched.length = 0;
  };
  open(person, [mother, uncle]);
  return {
    ...session,
    open,
    /** Up to the request that stores the record, which was read anew. */
    save: (action: object = new UserActions.SaveUser(), latest: object = person) => {
      store.dispatch(action);
      answer(`AdminkelPerson/${person.id}`, latest);
      agreeOnTeam();
    },
    type: (form: string, value: object) => store.dispatch(new UpdateFormValue({ path: `user.${form}`, value })),
    followUps: () => types().filter(type => !/^\[Forms\]|Save user/.test(type)),
    memberships: () => store.selectSnapshot(UserSelectors.groupsMembership)?.map(({ name }) => name),
    contacts: () => store.selectSnapshot(UserContactsState.contacts),
  };
}

describe('saving', () => {
  it('lays both forms over the record, with the birthday as a day', () => {
    const { save, http, type } = setUp();
    type('userForm', { firstName: 'Jon', dateOfBirth: dayjs('2009-03-07') });
    type('permissionForm', { roleId: 4 });
    save();
    expect(http.expectOne('/api/AdminkelPerson').request.body).toMatchObject({
      firstName: 'Jon',
      dateOfBirth: '2009-03-07',
      shirt: 9,
      teamPerson: { personId: 7, programId: 1, roleId: 4 },
    });
  });

  it('undoes nothing that somebody else has saved since the page was opened', () => {
    const { save, http, type } = setUp();
    type('userForm', { firstName: 'Jon', email: jonas.email });
    type('permissionForm', { roleId: 3 });
    save(undefined, { ...jonas, email: 'new@club.example', shirt: 10, teamPerson: { ...jonas.teamPerson, roleId: 4 } });
    expect(http.expectOne('/api/AdminkelPerson').request.body).toMatchObject({
      firstName: 'Jon',
      email: 'new@club.example',
      shirt: 10,
      teamPerson: { roleId: 4 },
    });
  });

  it.each([
    ['anybody', jonas, 3, [...closing, '[Users] Load users']],
    ['a first address', { ...jonas, email: '' }, 3, ['[User] Show invite dialog', '[Users] Load users']],
    ['oneself', { ...jonas, id: 1 }, 3, [...closing, '[Users] Load users']],
    ['one’s own role', { ...jonas, id: 1 }, 4, ['[Navigation] Navigate to']],
  ])('%s', (_, person, roleId, next) => {
    const { store, save, answer, type, followUps } = setUp(person);
    type('permissionForm', { roleId });
    save();
    answer('AdminkelPerson', { ...person, email: jonas.email });
    expect(followUps()).toEqual([...next, '[ToastNotification] Show success toastr']);
    expect(store.selectSnapshot(UserState.isLoading)).toBe(false);
  });

  it('leaves the page open as it was typed, and says so, when the server refuses', () => {
    const { store, save, answer, type, types, errorToasts } = setUp();
    type('userForm', { firstName: 'Jon' });
    save();
    answer('AdminkelPerson', null, 500);
    expect(types()).not.toContain('[User] Close user');
    expect(store.selectSnapshot(UserState.userForm).model?.firstName).toBe('Jon');
    expect(errorToasts()).toEqual(['TOASTR_NOTIFICATION.USER_NOT_UPDATE']);
  });

  it.each([UserActions.SaveUser, UserActions.StartInvite])('leaves the next person’s page alone', action => {
    const { store, save, http, answer, open, types } = setUp();
    save(new action());
    open({ id: 8 });
    answer('AdminkelPerson', jonas);
    expect(store.selectSnapshot(UserState.user)?.id).toBe(8);
    expect(types()).not.toContain('[User] Close user');
    http.verify();
  });

  it('invites nobody whose changes were refused', () => {
    const { save, http, answer, errorToasts } = setUp();
    save(new UserActions.StartInvite());
    answer('AdminkelPerson', null, 500);
    expect(errorToasts()).toHaveLength(1);
    http.verify();
  });
});

it.each([
  [[5], []],
  [[5, undefined, 6], []],
  [[5, 6, 7], [[5]]],
])('of the photos %j, deletes %j, once', (photos, deleted) => {
  const { store, http } = setUp();
  store.dispatch(photos.map(id => new UserActions.AddPhotoHistory(id)));
  store.dispatch([new UserActions.ClearUserData(), new UserActions.ClearUserData()]);
  expect(http.match('/api/File/Delete').map(({ request }) => request.body)).toEqual(deleted);
});

it.each([
  [7, PersonProgramStatus.Active, false],
  [7, PersonProgramStatus.InvitePending, true],
  [1, PersonProgramStatus.Active, true],
])('the address of person %i with status %i is editable: %s', (id, status, isEditable) => {
  const { store } = setUp({ id, teamPerson: { status } });
  expect(store.selectSnapshot(UserSelectors.isEmailEditable)).toBe(isEditable);
});

describe('groups', () => {
  it('are never shown with another person, whichever arrives first', () => {
    const { store, answer, memberships } = setUp();
    store.dispatch([new UserActions.LoadProgramUser(8), new GroupMembershipActions.LoadListWithMembers(8)]);
    answer('GroupList/Get', groups);
    expect(memberships()).toBeUndefined();
    answer('AdminkelPerson/8', { id: 8 });
    expect(memberships()).toEqual(['Drivers', team]);
  });

  it('keep the team’s group, and what a colleague has changed since, beside the chosen ones', () => {
    const { store, http, agreeOnTeam, answer } = setUp();
    const [everyone, keepers, drivers] = groups;
    const captains = { id: 4, name: 'Captains', groupType: GroupKind.Custom, personIds: [7] };
    store.dispatch(new GroupMembershipActions.UpdateUserGroups({ memberId: 7, formerIds: [2], groupIds: [2, 3] }));
    answer('GroupList/Get', [everyone, { ...keepers, personIds: [] }, drivers, captains]);
    agreeOnTeam();
    expect(http.expectOne('/api/GroupAssign').request.body).toEqual({ id: 7, featureIds: [1, 4, 3] });
  });

  it('chosen in one team are never saved in the next, though they wait for an earlier save', async () => {
    const { store, http, agreeOnTeam, answer, workIn } = setUp();
    for (const groupIds of [[2, 3], [3]]) {
      store.dispatch(new GroupMembershipActions.UpdateUserGroups({ memberId: 7, formerIds: [2], groupIds }));
    }
    answer('GroupList/Get', groups);
    agreeOnTeam();
    await Promise.resolve(); // Whoever begins together shares one question.
    workIn(2);
    answer('GroupAssign', groups);
    answer('GroupList/Get', []);
    agreeOnTeam(2);
    http.verify();
  });

  it('lose the one that is left, also from the side panel, once the server agrees', () => {
    const { store, answer, memberships, errorToasts } = setUp();
    const leave = () => {
      store.dispatch(new GroupMembershipActions.RemoveGroupMemberships(7, 2));
      answer('GroupAssign/2', { personIds: [7] });
    };
    store.dispatch(new GroupMembershipActions.SelectGroup(2));
    leave();
    answer('GroupAssign/UpdateMembers', null, 500);
    expect([memberships(), errorToasts().length]).toEqual([[team, 'Keepers'], 1]);
    leave();
    answer('GroupAssign/UpdateMembers', {});
    expect(memberships()).toEqual([team]);
    expect(store.selectSnapshot(GroupMembershipState.selectedGroup)).toBeNull();
    const left = store.selectSnapshot(GroupMembershipState.groups).find(({ id }) => id === 2);
    expect(left).toMatchObject({ details: ['No Members'], selected: false });
  });
});

describe('contacts', () => {
  const selectUncle = new UserContactsActions.SelectContact({ contactId: 71, relationId: 9 });

  it('of the former person go, also when the next one’s fail or a change of theirs arrives late', () => {
    const { store, agreeOnTeam, answer, contacts } = setUp();
    const opened = vi.fn();
    store.dispatch([new UserContactsActions.CreateUserContact(new Relation()), selectUncle]);
    store.dispatch(new UserActions.LoadProgramUser(8)).subscribe(opened);
    answer('AdminkelPerson/8', { id: 8 });
    answer('Relation/8', null, 500);
    agreeOnTeam();
    answer('Relation/CreateRelation', { id: 72 });
    answer('PersonInfo/9', { id: 9 });
    expect(opened).toHaveBeenCalled();
    expect(contacts()).toEqual([]);
    expect(store.selectSnapshot(UserContactsState.status)).toBe('failed');
    expect(store.selectSnapshot(UserContactsState.selectedContact)).toBeNull();
  });

  it('have one guardian after an edit, and the side panel follows it', () => {
    const { store, answer, contacts } = setUp();
    store.dispatch([new GroupMembershipActions.SelectGroup(2), selectUncle]);
    answer('PersonInfo/9', { id: 9, mobile: '555' });
    expect(store.selectSnapshot(GroupMembershipState.selectedGroup)).toBeNull();

    store.dispatch(new UserContactsActions.UpdateUserContact(new Relation({ ...uncle, updatePersonId: 9 })));
    answer('Relation', { ...uncle, relationship: 'Parent', isGuardian: true });
    answer('PersonInfo/9', { id: 9, mobile: '777' });
    expect(contacts().map(({ isGuardian }) => isGuardian)).toEqual([false, true]);
    const shown = store.selectSnapshot(UserContactsState.selectedContact);
    expect(shown).toMatchObject({ phoneNumber: '777', relationship: 'Parent' });
  });

  it.each([false, true])(
    'keep a guardian who was chosen during an edit, unless that chooses one, too (%s)',
    choosesOne => {
      const { store, http, answer } = setUp();
      store.dispatch([
        new UserContactsActions.ChangeUserContactGuard(new Relation(uncle)),
        new UserContactsActions.UpdateUserContact(new Relation(mother), choosesOne),
      ]);
      answer('Relation/ChangeGuardian', { ...uncle, isGuardian: true });
      expect(http.expectOne('/api/Relation').request.body).toMatchObject({ id: 70, isGuardian: choosesOne });
    },
  );

  it.each([selectUncle, new UserContactsActions.DeleteUserContact(71)])('leave the side panel at once', action => {
    const { store, answer } = setUp();
    store.dispatch(selectUncle);
    answer('PersonInfo/9', { id: 9 });
    store.dispatch(action);
    expect(store.selectSnapshot(UserContactsState.selectedContactId)).toBeNull();
  });

  it('that arrive late leave the side panel to the group chosen after them', () => {
    const { store, answer } = setUp();
    store.dispatch([selectUncle, new GroupMembershipActions.SelectGroup(2)]);
    answer('PersonInfo/9', { id: 9 });
    expect(store.selectSnapshot(UserContactsState.selectedContact)).toBeNull();
    expect(store.selectSnapshot(GroupMembershipState.selectedGroup)?.id).toBe(2);
  });

  it('without an address are not invited', () => {
    const { store, http } = setUp();
    store.dispatch(new UserContactsActions.InviteUserContact(new Relation(mother)));
    http.verify();
  });
});
