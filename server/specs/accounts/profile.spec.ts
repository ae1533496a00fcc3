import { expect, it, vi } from 'vitest';
import { futsal, northHarbour } from '../../data/teams';
import { Visitor, start } from '../visitor';

async function signIn(...userNames: string[]) {
  const server = await start();
  return Promise.all(userNames.map(userName => new Visitor(server).signIn(userName)));
}

it('tells the others of a changed profile, and refuses an address that is taken', async () => {
  const [coach, player] = await signIn('coach', 'player');
  const heard = await player.listenTo('AddOrUpdateContacts');
  const { body: profile } = await coach.get('UserProfile');

  expect((await coach.put('UserProfile', { ...profile, email: 'Jonas.Lind@harbour.example' })).status).toBe(400);
  await coach.put('UserProfile', { ...profile, lastName: 'Berg' });
  await vi.waitFor(() => expect(JSON.stringify(heard)).toContain('"lastName":"Berg"'));
});

it('lets an owner neither leave the team nor delete the account', async () => {
  const [coach] = await signIn('coach');
  expect((await coach.delete(`UserProfile/Leave/${northHarbour}`)).status).toBe(400);
  expect((await coach.put('Authorization/DeletePersonalAccount')).status).toBe(400);
  expect((await coach.delete(`UserProfile/Leave/${futsal}`)).status).toBe(204);
  expect((await coach.put(`Authorization/SetProgram/${futsal}`)).status).toBe(403);
});

it('ends every session of a deleted account', async () => {
  const [here, elsewhere] = await signIn('parent', 'parent');
  await here.put('Authorization/DeletePersonalAccount');
  expect((await elsewhere.get('UserProfile')).status).toBe(401);
});
