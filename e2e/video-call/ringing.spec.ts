import { Caller, expect, talks, test } from './caller';

const { coachAndPlayer, goalkeepers, teamTalk } = talks;

test('the coach calls the player, who answers; they talk and hang up', async ({ enter }) => {
  const [coach, player] = await Promise.all([enter('coach', coachAndPlayer), enter('player', coachAndPlayer)]);
  const logged: Promise<string>[] = [];
  coach.page.on('console', line =>
    logged.push(...line.args().map(arg => arg.jsonValue().then(JSON.stringify, String))),
  );
  // As if the server had been updated meanwhile.
  await player.page.waitForLoadState('networkidle');
  await player.page.route('**/chunk-*.js', route => route.abort());
  const reply = coach.page.waitForResponse('**/Call/StartCall*');
  await coach.start();
  await expect(coach.meeting.locator('h1')).toHaveText('Jonas Lind');
  await coach.hears('outgoing');
  await expect(player.notices).toContainText(/Maya Okafor\s*North Harbour U17/);
  await player.hears('ringer');

  await player.answer(coachAndPlayer);
  for (const caller of [coach, player]) {
    await expect(caller.tiles).toHaveCount(2);
    await caller.hears();
    await caller.is('Busy');
  }
  await expect(player.notices).toBeHidden();
  await expect(coach.button('start-record')).toBeVisible();
  await expect(player.button('start-record')).toBeHidden();

  await coach.meeting.locator('#meeting-share-btn').click();
  await coach.is('DoNotDisturb');
  await coach.meeting.locator('#meeting-share-btn').click();
  await coach.is('Busy');
  await coach.choose('Available');
  await coach.is('Busy');

  await player.hangUp();
  await coach.hangUp();
  for (const caller of [coach, player]) {
    await caller.is('Available');
    await expect(caller.history.last()).toContainText(/Call.*\d+/);
    await expect(
      caller.page
        .locator('chat-item')
        .filter({ hasText: /Call.*\d/ })
        .first(),
    ).toBeVisible();
  }
  expect((await Promise.all(logged)).join()).not.toContain((await (await reply).json()).jwt);
});

test('both windows of the player ring; one declines, nobody answers, one answers', async ({ enter }) => {
  const [coach, player] = await Promise.all([enter('coach', coachAndPlayer), enter('player', coachAndPlayer)]);
  const second = await Caller.on(await player.page.context().newPage(), coachAndPlayer);
  const ringBoth = async () => {
    await coach.start();
    for (const { notices } of [player, second]) await expect(notices).toBeVisible();
  };

  await ringBoth();
  await player.decline(coachAndPlayer);
  await expect(coach.window).toBeHidden();
  await expect(coach.history.last()).toContainText('Call declined');
  for (const { notices } of [player, second]) await expect(notices).toBeHidden();
  await coach.hears();

  await ringBoth();
  await coach.page.clock.fastForward(30_000);
  await expect(coach.window).toBeHidden();
  await coach.hears();
  await expect(coach.history.last()).toContainText('No answer');
  await expect(player.history.last()).toContainText('Missed call');
  await expect(player.notices).toBeHidden();
  await player.hears();

  await ringBoth();
  await second.answer(coachAndPlayer);
  await expect(player.notices).toBeHidden();
  await expect(coach.tiles).toHaveCount(2);
});

test('a group’s call outlives a refusal, and is joined from row and toolbar', async ({ enter }) => {
  const [coach, player] = await Promise.all([enter('coach', goalkeepers), enter('player', goalkeepers)]);
  let invitations = 0;
  const count = ({ page }: Caller) => page.on('request', call => call.url().includes('InviteTo') && invitations++);
  [coach, player].forEach(count);
  await coach.start();
  await player.decline(goalkeepers);
  await expect(player.notices).toBeHidden();
  await player.joinButton.click();
  await expect(coach.tiles).toHaveCount(2);

  const anton = await enter('anton.volkov', talks.coachAndAnton);
  count(anton);
  // A tap enters and clicks in one go, before the button's tooltip has found its place.
  const isCornerCovered = await anton.rowJoinButton(goalkeepers).evaluate(button => {
    button.dispatchEvent(new MouseEvent('mouseenter'));
    return !!document.elementFromPoint(0, 0)?.closest('.cdk-overlay-pane');
  });
  expect(isCornerCovered).toBe(false);
  await anton.rowJoinButton(goalkeepers).click();
  await expect(anton.tiles).toHaveCount(3);
  await anton.page.close();
  await expect(coach.tiles).toHaveText(['Maya Okafor', 'Jonas Lind']);

  await coach.hangUp();
  await expect(coach.joinButton).toBeVisible();
  await player.hangUp();
  await expect(coach.joinButton).toBeHidden();
  await expect(coach.rowJoinButton(goalkeepers)).toBeHidden();
  expect(invitations).toBe(1);
});

test('two calls ring, each for its own time; answering leaves the call before, in any window', async ({
  enter,
  ring,
}) => {
  const player = await enter('player', coachAndPlayer);
  await ring('coach', coachAndPlayer);
  await expect(player.notices).toHaveCount(1);
  await player.page.clock.fastForward(15_000);
  await ring('coach', goalkeepers);
  await expect(player.notices).toHaveCount(2);
  await player.page.clock.fastForward(15_000);
  await expect(player.notices).toHaveText([/Goalkeepers/]);

  await ring('coach', coachAndPlayer);
  await player.answer(coachAndPlayer);
  await expect(player.meeting.locator('h1')).toHaveText('Maya Okafor');
  await player.page.clock.fastForward(15_000);
  await expect(player.notices).toHaveCount(0);
  await player.hears();

  await ring('coach', goalkeepers);
  await player.answer(goalkeepers);
  await expect(player.meeting.locator('h1')).toHaveText('Goalkeepers');
  await expect(player.tiles).toHaveCount(1);
  await expect(player.history.last()).toContainText('Missed call');

  const second = await Caller.on(await player.page.context().newPage(), coachAndPlayer);
  await ring('coach', coachAndPlayer);
  await second.answer(coachAndPlayer);
  await expect(second.meeting.locator('h1')).toHaveText('Maya Okafor');
  await expect(player.window).toBeHidden();
});

test('who is busy sees a call without hearing it; who wants quiet sees nothing', async ({ enter, ring, turn }) => {
  const player = await enter('player', coachAndPlayer);
  const ringInVain = async (text: string) => {
    await ring('coach', coachAndPlayer);
    await turn('say', { userName: 'coach', conversationId: coachAndPlayer, text });
    await expect(player.history.last()).toContainText(text);
    await expect(player.notices).toBeHidden();
  };
  await player.choose('Busy');
  await ring('coach', goalkeepers);
  await player.decline(goalkeepers);
  await player.choose('DoNotDisturb');
  await ringInVain('Are you there?');

  await player.choose('Available');
  await player.ask(`Conversation/MuteChat?conversationId=${coachAndPlayer}`);
  await ringInVain('Pick up');
  expect(await player.heardSoFar()).toEqual([]);
});

test('a scheduled meeting rings nobody, and its notice stays dismissed', async ({ enter, turn }) => {
  await turn('meeting', { startsIn: 10, minutes: 30 });
  // Its start must fall on the local day, at whatever hour this runs.
  const hour = new Date().getUTCHours();
  const zone = { timezoneId: hour === 23 ? 'Asia/Tokyo' : 'UTC' };
  const [coach, player, admin] = await Promise.all(
    ['coach', 'player', 'admin'].map(name => enter(name, teamTalk, zone)),
  );
  await coach.start();
  await expect(player.notices).toContainText(
    /Maya Okafor started the meeting\s*Team talk\s*\d+:\d\d [ap]m - \d+:\d\d [ap]m/,
  );
  await expect.poll(() => player.heardSoFar()).toEqual(['meeting']);
  await admin.page.click(`#incoming-scheduled-video-call-decline-btn-${teamTalk}`);
  await expect(admin.notices).toBeHidden();

  await coach.page.clock.fastForward(31_000);
  await player.page.click(`#incoming-scheduled-video-call-join-btn-${teamTalk}`);
  await expect(coach.tiles).toHaveCount(2);
  expect(await coach.heardSoFar()).toEqual([]);

  const events = admin.page.waitForResponse('**/GetEventsByIds*');
  await admin.page.reload();
  await events;
  await admin.isReady();
  await expect(admin.joinButton).toBeVisible();
  await expect(admin.notices).toBeHidden();

  await player.hangUp();
  await coach.hangUp();
  await turn('meeting', { startsIn: 120 });
  await coach.start();
  await admin.hears('ringer');
});
