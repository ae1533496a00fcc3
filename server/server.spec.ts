import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { HttpTransportType, HubConnectionBuilder, LogLevel } from '@microsoft/signalr';
import type { FastifyInstance } from 'fastify';
import { afterEach, expect, it, vi } from 'vitest';
import { AccessFlag, PermissionSection } from '../src/core/enums/access';
import { AvailabilityStatus } from '../src/core/enums/people';
import { futsal, northHarbour, regional } from './data/teams';
import { startServer } from './server';

const cleanUps: (() => unknown)[] = [];

afterEach(async () => {
  for (const cleanUp of cleanUps.splice(0).reverse()) await cleanUp();
});

async function start(data?: string) {
  const server = await startServer({ port: 0, data });
  cleanUps.push(() => server.close());
  return server;
}

/** Somebody with a browser of their own. */
class Visitor {
  private cookie = '';

  constructor(public server: FastifyInstance) {}

  async signIn(userName: string, password = 'demo') {
    await this.post('Authorization/Login', { userName, password });
    return this;
  }

  get = (path: string) => this.call('GET', path);
  put = (path: string, body?: object) => this.call('PUT', path, body);
  post = (path: string, body: object) => this.call('POST', path, body);

  /** Connects to the hub and gives the list of what it tells, which grows. */
  async listenTo(...events: string[]) {
    const url = `${this.server.listeningOrigin}/zelhub`;
    const options = {
      transport: HttpTransportType.WebSockets,
      skipNegotiation: true,
      headers: { cookie: this.cookie },
    };
    const connection = new HubConnectionBuilder().withUrl(url, options).configureLogging(LogLevel.None).build();
    const heard: unknown[] = [];
    for (const event of events) connection.on(event, ({ args }) => heard.push([event, args]));
    await connection.start();
    cleanUps.push(() => connection.stop());
    return heard;
  }

  private async call(method: string, path: string, body?: object) {
    const response = await fetch(`${this.server.listeningOrigin}/${path.startsWith('test/') ? path : `api/${path}`}`, {
      method,
      headers: { cookie: this.cookie, ...(body && { 'content-type': 'application/json' }) },
      body: body && JSON.stringify(body),
    });
    this.cookie = response.headers.getSetCookie()[0]?.split(';')[0] ?? this.cookie;
    const text = await response.text();
    return { status: response.status, body: text && JSON.parse(text) };
  }
}

it('refuses a wrong password with a message and signs nobody in', async () => {
  const visitor = new Visitor(await start());
  const refusal = await visitor.post('Authorization/Login', { userName: 'coach', password: 'guess' });
  expect(refusal).toEqual({ status: 400, body: { message: expect.stringContaining('password') } });
  expect((await visitor.get('Authorization/GetCurrent')).status).toBe(401);
});

it('lets people do what their role and their teams allow', async () => {
  const server = await start();
  const cases = [
    ['coach', 'PUT', `Authorization/SetProgram/${regional}`, 200],
    ['player', 'PUT', `Authorization/SetProgram/${regional}`, 403],
    ['newcomer', 'PUT', `Authorization/SetProgram/${northHarbour}`, 403],
    ['admin', 'PUT', `Authorization/SetProgram/${futsal}`, 200],
    ['player', 'PUT', 'Authorization/SetProgram/999', 404],
    ['player', 'GET', `Features/GetByProgramId/${regional}`, 403],
    ['player', 'POST', 'ExternalLinks/Save', 403],
    ['coach', 'PUT', 'AdminTimeZone/RemoveDayLightTime', 403],
  ] as const;
  for (const [userName, method, path, status] of cases) {
    const visitor = await new Visitor(server).signIn(userName);
    const reply = await (method === 'GET'
      ? visitor.get(path)
      : method === 'PUT'
        ? visitor.put(path)
        : visitor.post(path, []));
    expect([userName, path, reply.status]).toEqual([userName, path, status]);
  }
});

it('ends the session at log-off and tells the other windows of that browser', async () => {
  const visitor = await new Visitor(await start()).signIn('coach');
  const heard = await visitor.listenTo('Logout');
  await visitor.put('Authorization/Logout');
  await vi.waitFor(() => expect(heard).toEqual([['Logout', undefined]]));
  expect((await visitor.get('Authorization/CheckCurrent')).status).toBe(204);
});

it('outlives visitors who leave the hub before it has refused them', async () => {
  const server = await start();
  const { port } = new URL(server.listeningOrigin);
  for (let visit = 0; visit < 20; visit++) {
    const socket = connect(Number(port), 'localhost');
    await once(socket, 'connect');
    const upgrade = 'GET /zelhub HTTP/1.1\r\nHost: localhost\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n';
    socket.write(upgrade, () => socket.resetAndDestroy());
  }
  expect((await new Visitor(server).get('Authorization/CheckCurrent')).status).toBe(204);
});

it('tells those who share a team about a change, and nobody else', async () => {
  const server = await start();
  const coach = await new Visitor(server).signIn('coach');
  const player = await new Visitor(server).signIn('player');
  const newcomer = await new Visitor(server).signIn('newcomer');
  const events = ['SetUsersOnline', 'SetNetworkStatus', 'UpdateAvailabilityStatus'];
  const heardByPlayer = await player.listenTo(...events);
  const heardByNewcomer = await newcomer.listenTo(...events);
  const heardByCoach = await coach.listenTo('UpdateAvailabilityStatus');

  await coach.put('Authorization/UpdateAvailabilityStatus', { availabilityStatus: AvailabilityStatus.Busy });

  const change = ['UpdateAvailabilityStatus', { personId: 101, availabilityStatus: AvailabilityStatus.Busy }];
  await vi.waitFor(() => expect(heardByCoach).toEqual([change]));
  await vi.waitFor(() =>
    expect(heardByPlayer).toEqual([
      ['SetUsersOnline', expect.arrayContaining([{ personId: 102, availabilityStatus: AvailabilityStatus.Available }])],
      ['SetNetworkStatus', [101, 1, AvailabilityStatus.Available]],
      change,
    ]),
  );
  expect(heardByNewcomer).toHaveLength(1);
});

it('keeps people signed in, with the team they had open, when it is started again', async () => {
  const data = mkdtempSync(join(tmpdir(), 'server-'));
  cleanUps.push(() => rmSync(data, { recursive: true }));
  const first = await start(data);
  const coach = await new Visitor(first).signIn('coach');
  await coach.put(`Authorization/SetProgram/${futsal}`);
  await first.close();

  coach.server = await start(data);
  expect((await coach.get('Authorization/GetCurrent')).body).toMatchObject({ id: 101, currentProgramId: futsal });
});

it('fails a call as often as a test asks for', async () => {
  const coach = await new Visitor(await start()).signIn('coach');
  await coach.post('test/next', { path: 'ProgramInfo', status: 503, body: { message: 'Later' } });
  expect(await coach.get('ProgramInfo')).toEqual({ status: 503, body: { message: 'Later' } });
  expect((await coach.get('ProgramInfo')).status).toBe(200);
});

it('changes folders only for those whose role allows it, and never into themselves', async () => {
  const coach = await new Visitor(await start()).signIn('coach');
  const player = await new Visitor(coach.server).signIn('player');
  const accesses = [{ feature: PermissionSection.PositionsBoardModule, access: AccessFlag.View | AccessFlag.Edit }];
  const [matchDays, training, setPieces] = [1, 2, 4];
  const folders = async (folderId: number | null) => {
    const { body } = await coach.post('PositionsBoardDirectory/GetItemsList/Search', { folderId });
    return body.map(({ id }: { id: number }) => id);
  };
  const move = (to: number) => ({ directoryIds: [training], featureItemIds: [], to });

  expect((await player.post('PositionsBoardDirectory/GetItemsList/Search', {})).status).toBe(403);
  await coach.post('test/role', { userName: 'player', programId: northHarbour, accesses });
  expect((await player.put('PositionsBoardDirectory/Rename', { id: training, name: 'Drills' })).status).toBe(204);
  expect((await player.post('PositionsBoardDirectory/DeleteWithItems', { ids: [training] })).status).toBe(403);
  expect((await player.put('PositionsBoardDirectory/Move', move(setPieces))).status).toBe(400);
  expect(await folders(null)).toContain(training);
  await player.put('PositionsBoardDirectory/Move', move(matchDays));
  expect(await folders(matchDays)).toEqual([training]);

  const { body: path } = await player.get(`PositionsBoardDirectory/Breadcrumbs/${setPieces}`);
  expect(path.map(({ name }: { name: string }) => name)).toEqual(['Match days', 'Drills', 'Set pieces']);
});

it('keeps the boards of a folder that is deleted without them', async () => {
  const coach = await new Visitor(await start()).signIn('coach');
  const boards = async () => (await coach.post('PositionsBoard/Search', { query: 'line-up' })).body.length;
  expect(await boards()).toBe(0);
  await coach.post('PositionsBoardDirectory/DeleteWithoutItems', { ids: [1] });
  expect(await boards()).toBe(2);
});
