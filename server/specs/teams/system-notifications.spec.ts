import { expect, it } from 'vitest';
import { now } from '../../data/time';
import { Visitor, start } from '../visitor';

it('delivers what an administrator has written when its time has come, and nothing else', async () => {
  const server = await start();
  const [admin, coach] = await Promise.all(['admin', 'coach'].map(name => new Visitor(server).signIn(name)));
  const heard = await coach.listenTo('AddNotifications');
  const write = (author: Visitor, title: string, sendTime: number) =>
    author.post('SystemNotification/Create', { notificationType: 11, title, message: '<p>Hello</p>', sendTime });

  expect((await write(coach, 'Forged', now())).status).toBe(403);
  await write(admin, 'Later', now() + 3600);
  const { body: due } = await write(admin, 'Now', now());

  await expect.poll(() => JSON.stringify(heard)).toContain('"title":"Now","detail":"<p>Hello</p>"');
  expect(heard).toHaveLength(1);
  expect((await admin.get(`SystemNotification/Get/${due.id}`)).body.isSent).toBe(true);
});
