import { SendStatus } from '../../src/core/enums/chat';
import type { ChatHook } from '../../src/workbench/benches/chat-data/chat-hook';
import { builds } from '../builds';
import { openTeam, signIn } from '../client';
import { expectListed, openAttachments } from './listed-attachments';
import { Member, expect, talks, test as base } from './member';

declare const chat: ChatHook;

const test = base.extend({ build: builds.phoneWorkbench });
const id = talks.goalkeepers;

test('a phone hands its files over ahead of their message, and loses neither when that fails', async ({
  page,
  turn,
}) => {
  await signIn(page, 'coach');
  await openTeam(page, 'North Harbour U17');
  const coach = await new Member(page).enter('/viewer/index.html');
  const before = await openAttachments(coach, id);

  for (const name of ['First.txt', 'Unwanted.txt', 'Second.txt']) await coach.attach(name);
  await coach.dispatch('RemoveAttachedFileInNotSentMessage', (await coach.select('draft'))!.attachedFiles![1]);
  await turn('next', { path: 'File/ConfirmExpectedAttachments', status: 500 });
  await expect(coach.send('Two files')).rejects.toThrow();
  await expect(coach.errorToasts).toHaveCount(1);
  await coach
    .sees('draft')
    .toMatchObject({ body: 'Two files', attachedFiles: [{ name: 'First.txt' }, { name: 'Second.txt' }] });

  await coach.send();
  const { attachments } = await coach.message('Two files');
  expect(attachments).toMatchObject([{ status: SendStatus.Sent, size: 100 }, { status: SendStatus.Sent }]);
  await expectListed(coach, id, [...before, 'First.txt', 'Second.txt']);
  expect(coach.asked('File/PostExpectedAttachment')).toHaveLength(3);
  expect(coach.asked('File/RemoveExpectedAttachment')).toHaveLength(1);
  expect(coach.asked('Chat/Upload')).toEqual([]);

  await page.evaluate(() => chat.sendVoice(new File(['sound'], 'Voice.mp3', { type: 'audio/mpeg' })));
  await coach.seesLast().toMatchObject({ attachments: [{ title: 'Voice.mp3', status: SendStatus.Sent, size: 5 }] });
});
