import { ask, call, expect, keep, openStore, sentToShell, storedKeys, test } from '../desktop-shell';

const ann = { id: 1, firstName: 'Ann', currentProgramId: 5 };
const bob = { id: 2, firstName: 'Bob', currentProgramId: 5 };
const team = { id: 5, name: 'Juniors' };
const message = (id: number, indexNumber: number, conversationId = 12) => ({ id, indexNumber, conversationId });

test.beforeEach(({ page }) => openStore(page));

test('the database keeps the shape in which devices hold it', async ({ page }) => {
  const shape = await page.evaluate(async () => {
    const opening = indexedDB.open('RuDA');
    await new Promise(resolve => (opening.onsuccess = resolve));
    const { objectStoreNames, version } = opening.result;
    const stores = [...objectStoreNames].map(name => {
      const { keyPath, indexNames } = opening.result.transaction(name).objectStore(name);
      return [name, keyPath, ...indexNames];
    });
    return { version, stores };
  });
  expect(shape).toEqual({
    version: 1,
    stores: [
      ['_metrics', null],
      ['chats', 'id', 'type'],
      ['coachComments', 'id'],
      ['contacts', 'id'],
      ['groups', 'id'],
      ['messages', 'id', 'conversationId'],
      ['programInfoLists', 'id'],
    ],
  });
});

test('what the server has answered is answered without it', async ({ page }) => {
  for (const [kept, reply, asked, answer = reply] of [
    ['GET Authorization/GetCurrent', ann, 'GET Authorization/GetCurrent'],
    ['POST Authorization/Login', ann, 'GET Authorization/GetCurrent'],
    ['POST Authorization/LoginForResetPassword', bob, 'GET Authorization/GetCurrent'],
    ['PUT Authorization/SetProgram/5', ann, 'PUT Authorization/SetProgram/5'],
    ['PUT Authorization/SetProgram/5', ann, 'PUT Authorization/SetProgram/6', null],
    ['GET Authorization/CheckCurrent', ann, 'GET Authorization/CheckCurrent', null],
    ['GET Chat/GetUnreadCount', { count: 3 }, 'GET Chat/GetUnreadCount'],
    ['GET Chat/GetContacts', [ann, bob], 'GET Chat/GetContacts'],
    ['GET Chat/GetAllGroups', [team], 'GET Chat/GetAllGroups'],
    ['GET Chat/GetAllGroups', [team], 'GET Chat/GetGroups'],
    ['GET Chat/GetChatConversations?onlyLocal=false', [team], 'GET Chat/GetChatConversations?onlyLocal=true'],
    ['POST DashboardPost/Search', [team], 'POST DashboardPost/Search'],
    ['GET Features', team, 'GET Features'],
    ['GET Features', team, 'GET Features/GetUpdatedFeatures', { features: [] }],
    ['GET Features/GetByProgramId/5', team, 'GET Features/GetByProgramId/5', null],
    ['GET ProgramInfoList', [team], 'GET ProgramInfoList'],
    ['GET ProgramInfoList', [team], 'GET ProgramInfo', null],
    ['GET ProgramInfo', team, 'GET ProgramInfo'],
    ['GET RoleProgramList/GetList', [team], 'GET RoleProgramList/GetList'],
    ['GET UserProfile', ann, 'GET UserProfile'],
  ] as const) {
    await keep(page, kept, reply);
    expect(await ask(page, asked), `${kept}, then ${asked}`).toEqual(answer);
  }
});

test('a conversation is answered page by page, whatever the order of its ids', async ({ page }) => {
  const numbers = Array.from({ length: 30 }, (_, index) => index + 1);
  await keep(page, 'GET Chat/GetLastMessages', [
    ...numbers.map(number => message(number, number, 12)),
    ...numbers.map(number => message(100 - number, number, 13)),
  ]);
  for (const [request, expected] of [
    ['GetLastMessages?maxVisibleMessages=3', [30, 29, 28]],
    ['GetMessagesBefore?indexNumber=20&maxVisibleMessages=3', [19, 18, 17]],
    ['GetMessagesBefore?indexNumber=3&maxVisibleMessages=3', [2, 1]],
    ['GetMessagesAfter?indexNumber=20&maxVisibleMessages=3', [21, 22, 23]],
    ['GetMessagesForPeriod?fromIndex=10&toIndex=14', [11, 12, 13]],
    ['GetMessagesForPeriod?fromIndex=10&toIndex=20&maxVisibleMessages=2', [11, 12]],
  ] as const) {
    for (const chatId of [12, 13, 14]) {
      const messages: { indexNumber: number }[] = await ask(page, `GET Chat/${request}&chatId=${chatId}`);
      const answered = messages.map(({ indexNumber }) => indexNumber);
      expect(answered, `${request} of ${chatId}`).toEqual(chatId === 14 ? [] : expected);
    }
  }
});

test('messages are answered by their ids, with a gap for each that is missing', async ({ page }) => {
  await call(page, 'AddMessage', [message(1, 1), message(9, 2)]);
  expect(await ask(page, 'POST Chat/GetMessagesByIds', { ids: [9, 7, 1] })).toEqual([
    message(9, 2),
    undefined,
    message(1, 1),
  ]);
});

test('calls of the hub change what is stored, with one record or a list', async ({ page }) => {
  await keep(
    page,
    'GET Chat/GetAllGroups',
    [4, 9, 11].map(id => ({ id })),
  );
  await call(page, 'AddMessage', message(1, 1));
  await call(page, 'AddOrUpdateContacts', [ann, bob]);
  await call(page, 'AddOrUpdateProgram', team);
  await call(page, 'UpdateConversation', { id: 12 });
  await call(page, 'RemoveChatGroups', [4, 9]);
  await call(page, 'AddTyping', [1, 12]);
  expect(await storedKeys(page)).toEqual({
    messages: [1],
    contacts: [1, 2],
    programInfoLists: [5],
    chats: [12],
    groups: [11],
  });
});

test('says what it can’t keep or answer', async ({ page }) => {
  const warnings: string[] = [];
  page.on('console', line => line.type() === 'warning' && warnings.push(line.text()));
  await keep(page, 'GET Features/GetByProgramId/5', team);
  await call(page, 'AddTyping', [1, 12]);
  expect(warnings).toEqual([]);

  await keep(page, 'POST Message/Send', {});
  await keep(page, 'GET Chat/GetContacts', {});
  expect(await ask(page, 'POST Chat/GetMessagesByIds', {})).toBeNull();
  await call(page, 'SetProgram', null);
  expect(warnings.map(text => /NOT \w+/.exec(text)?.[0])).toEqual([
    'NOT UPDATED',
    'NOT UPDATED',
    'NOT SENT',
    'NOT HANDLED',
  ]);
});

test.describe('a device with several people', () => {
  const signIn = 'POST Authorization/Login';
  const session = 'GET Authorization/GetCurrent';

  test.beforeEach(async ({ page }) => {
    await keep(page, signIn, ann);
    await keep(page, 'GET Chat/GetContacts', [ann]);
  });

  test('gives nobody what another person has left', async ({ page }) => {
    await keep(page, signIn, bob);
    expect(await storedKeys(page)).toEqual({ _metrics: ['CurrentUser'] });
    expect(await ask(page, session)).toEqual(bob);
  });

  test('remembers after an ended session whose data it holds', async ({ page }) => {
    const end = () => page.evaluate(() => (window as any).ipc.forgetSession());
    await end();
    await end();
    expect(await ask(page, session)).toBeNull();
    expect(await ask(page, 'GET Chat/GetContacts')).toEqual([ann]);

    await keep(page, signIn, ann);
    expect(await ask(page, 'GET Chat/GetContacts')).toEqual([ann]);
    await end();
    await keep(page, signIn, bob);
    expect(await ask(page, 'GET Chat/GetContacts')).toEqual([]);
  });

  test('opens to nobody once the server has named nobody', async ({ page }) => {
    await keep(page, session, null);
    expect(await ask(page, session)).toBeNull();
    expect(await ask(page, 'GET Chat/GetContacts')).toEqual([ann]);
  });

  test('keeps nothing that arrives after a log-off', async ({ page }) => {
    await page.evaluate(() => (window as any).ipc.forgetPerson());
    await keep(page, session, ann);
    await call(page, 'AddMessage', message(1, 1));
    expect(await storedKeys(page)).toEqual({});
    expect(await sentToShell(page)).toContainEqual(['SetBadge', 0]);
  });
});
