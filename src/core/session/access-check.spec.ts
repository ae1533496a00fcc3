import { can } from './access-check';
import { CurrentUserSelectors } from './current-user.selectors';
import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUser } from '~/core/models/current-user';
import { ProgramInfo } from '~/core/models/program-info';

const { View, Edit, NoAccess } = AccessFlag;
const { ChatModule, QuizModule } = PermissionSection;
const team = new ProgramInfo({ id: 5, ownerId: 1 });
const owner = new CurrentUser({ id: 1 });
const member = (...rights: number[]) =>
  new CurrentUser({ id: 2, isAdmin: true, accesses: rights.map(access => ({ feature: ChatModule, access })) });

it.each([
  ['nobody', null, team, View, true, false],
  ['a person without a team', member(1), null, View, true, false],
  ['the owner without any entry', owner, team, View, true, true],
  ['the owner, when that does not count', owner, team, View, false, false],
  ['an administrator without any entry', member(), team, View, true, false],
  ['one bit of two', member(View), team, View + Edit, true, false],
  ['both bits among others', member(7), team, View + Edit, true, true],
  ['the first of two entries', member(View, 7), team, Edit, true, false],
  ['no level, with an entry', member(0), team, NoAccess, true, true],
  ['no level, without an entry', member(), team, NoAccess, true, false],
])('decides for %s', (_, user, current, level, ownerCounts, expected) => {
  expect(can(user, current, ChatModule, level, ownerCounts)).toBe(expected);
});

it('gives the same selector for the same question', () => {
  expect(CurrentUserSelectors.can(ChatModule, View)).toBe(CurrentUserSelectors.can(ChatModule, View, true));
  expect(CurrentUserSelectors.can(ChatModule, View)).not.toBe(CurrentUserSelectors.can(QuizModule, View));
});
