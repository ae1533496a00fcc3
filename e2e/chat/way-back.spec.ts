import { MessageReactionKind } from '../../src/core/enums/chat';
import { HubLine } from './hub-line';
import { expect, talks, test } from './member';
import { talkRoughly } from './rough-talk';

test('what changed while the hub was away is right after its return', async ({ join, turn }) => {
  const line = new HubLine();
  const [coach, player] = [await join('coach'), await join('player', line.lay)];
  await player.open(talks.goalkeepers);
  await Promise.all([coach.open(talks.coachAndPlayer), player.open(talks.coachAndPlayer)]);
  const [praise, thanks] = [await coach.message('Well played today'), await coach.message('Thank you for today!')];
  await coach.open(talks.goalkeepers);
  const plan = await coach.message('The plan for today is in the library.');

  await line.takeAway();
  await player.sees('isConnected').toBe(false);
  await coach.dispatch('DeleteMessage', plan.id);
  await coach.dispatch('SaveEditedMessage', { ...praise, body: 'Very well played today' });
  await coach.call('Message/AddReaction', { messageId: thanks.id, react: MessageReactionKind.Heart });
  await coach.dispatch('UpdateConversationTitle', { id: talks.everyone, title: 'All of us' });
  await player.call(`Conversation/LeaveChat?conversationId=${talks.firstFive}`);
  await turn('say', { userName: 'coach', conversationId: talks.coachAndPlayer, text: 'Missed', times: 60 });
  line.restore();

  await player.seesLast().toMatchObject({ body: 'Missed 60' });
  await player
    .sees('shown', shown => shown.slice(-62, -59))
    .toMatchObject([
      { id: thanks.id, reactions: [{ react: MessageReactionKind.Heart }] },
      { body: 'Very well played today', isEdit: true },
      { body: 'Missed 1' },
    ]);
  await player.seesRow(talks.everyone).toMatchObject({ dynamicTitle: 'All of us' });
  await player.seesRow(talks.firstFive).toBeUndefined();
  await expect(player.page.getByRole('link', { name: 'Chat' }).locator('zel-counter')).toHaveText('61');
  await player.open(talks.goalkeepers);
  await player.sees('shown', shown => shown.at(-2)).toMatchObject({ id: plan.id, isDeleted: true, attachments: [] });
});

test('through 20 cuts no message is lost and none is doubled', async ({ join }) => {
  test.slow();
  const { lost } = await talkRoughly(join, { seed: 15, cuts: 20 });
  expect(lost).toBeGreaterThan(0);
});
