import { ContactHelper } from './contact.helper';
import { GroupContactHelper } from './group-contact.helper';
import { Group } from '~/core/models/group';
import { aContact } from '~/testing/chat';

describe('contacts', () => {
  const contacts = [aContact(1), aContact(2, { programIds: [2, 1] }), aContact(3, { programIds: [2] })];

  it('are the people who still exist, by name', () => {
    const persons = [{ firstName: 'Bo' }, null, { firstName: 'Al', isPermanentlyDeleted: true }, { firstName: 'ann' }];
    expect(ContactHelper.processContacts(persons).map(({ name }) => name)).toEqual(['ann', 'Bo']);
  });

  it('of a team leave out oneself', () => {
    expect(ContactHelper.getTeamsContacts(contacts, [{ id: 1 }], 1)).toEqual([contacts[1]]);
  });

  it('count in a group only while they are in its team', () => {
    const group = new Group({ id: 7, name: ' keepers ', programId: 1, personIds: [2, 3, 99] });
    expect(GroupContactHelper.mapToContacts(GroupContactHelper.setActiveMembers(group, contacts))).toMatchObject({
      groupId: 7,
      title: 'keepers',
      firstLetter: 'K',
      personIds: [2],
      members: 1,
      programIds: [1],
    });
  });
});
