import { setTimeout as wait } from 'node:timers/promises';
import type { FastifyInstance } from 'fastify';
import { readAccess } from './areas/admin/role-records';
import { conversationFor } from './areas/chat/access';
import { postMessage } from './areas/chat/changes';
import { answerJoinRequest, changeFeatures, changeRole, notify } from './changes';
import { ruleFrom } from './data/calendar/dates';
import { eventById } from './data/calendar/events';
import { teamTalk } from './data/calendar/first-events';
import { addRole } from './data/roles';
import { now } from './data/time';
import { rolesOf, teamById, type World } from './data/world';
import { anything, flag, list, optional, read, record, text, whole } from './input';
import { found, refuse } from './refusal';
import type { Service } from './service';

interface PlannedAnswer {
  /** The path under /api/, without the query; a "*" at its end stands for any rest. A file's begins with "/". */
  path: string;
  method?: string | null;
  /** 0 breaks the connection off. With neither a status nor a body the call is answered as usual. */
  status?: number | null;
  body?: unknown;
  /** Milliseconds to wait first. */
  delay?: number | null;
  /** How many calls it holds for; one if absent. */
  times?: number | null;
}

const localAddresses = ['127.0.0.1', '::1', '::ffff:127.0.0.1'];

/** What tests, and developers, can turn while the client runs: POST /test/... */
export function addSwitches(app: FastifyInstance, service: Service, reset: () => void) {
  const { world, hub, sessions } = service;
  let plans: PlannedAnswer[] = [];

  app.addHook('onRequest', async ({ method, url }, reply) => {
    const plan = plans.find(plan => isFor(plan, method, url));
    if (!plan) return;
    plan.times = (plan.times ?? 1) - 1;
    plans = plans.filter(({ times }) => times !== 0);
    await wait(plan.delay ?? 0);
    if (plan.status === 0) reply.hijack().raw.destroy();
    else if (plan.status || plan.body !== undefined) return reply.code(plan.status ?? 200).send(plan.body);
  });

  const addSwitch = (name: string, turn: (body: unknown) => unknown) =>
    app.post(`/test/${name}`, async ({ ip, body }) => {
      if (!localAddresses.includes(ip)) refuse(403, 'Switches can only be turned on this machine.');
      return (await turn(body)) ?? {};
    });

  addSwitch('next', body => {
    const plan = read(body, {
      path: text,
      method: optional(text),
      status: optional(whole),
      body: anything,
      delay: optional(whole),
      times: optional(whole),
    });
    plans.push({ ...plan });
  });

  addSwitch('event', body => {
    const { userName, event, args, times } = read(body, {
      userName: text,
      event: text,
      args: anything,
      times: optional(whole),
    });
    const { id } = personNamed(world, userName);
    for (let sent = 0; sent < (times ?? 1); sent++) hub.sendUnchecked([id], event, args);
  });

  addSwitch('notify', body => {
    const fields = { userName: text, notificationType: whole, programId: optional(whole) };
    const { userName, notificationType, programId, ...more } = read(body, fields);
    const texts = { title: 'Training', detail: 'Moved to pitch 2.', createTime: now() };
    notify(service, [personNamed(world, userName).id], {
      ...texts,
      ...more,
      notificationType,
      programId: programId ?? null,
    });
  });

  addSwitch('say', body => {
    const fields = { userName: text, conversationId: whole, text, times: optional(whole) };
    const { userName, conversationId, text: said, times } = read(body, fields);
    const person = personNamed(world, userName);
    const conversation = conversationFor(world, person, conversationId);
    for (let number = 1; number <= (times ?? 1); number++) {
      postMessage(service, conversation, { senderId: person.id, body: times ? `${said} ${number}` : said });
    }
  });

  addSwitch('role', body => {
    const fields = { userName: text, programId: whole, role: optional(text), accesses: optional(list(record)) };
    const { userName, programId, role: name, accesses } = read(body, fields);
    const role = accesses
      ? addRole(world, programId, { name: 'Special', accesses: accesses.map(readAccess) })
      : found(
          rolesOf(world, programId).find(role => role.name === name),
          `No role "${name}".`,
        );
    changeRole(service, personNamed(world, userName), role);
  });

  addSwitch('features', body => {
    const { programId, ...changes } = read(body, { programId: whole });
    changeFeatures(service, found(teamById(world, programId), 'No such team.'), changes);
  });

  addSwitch('join-request', body => {
    const { userName, isApproved } = read(body, { userName: text, isApproved: flag });
    const { id } = personNamed(world, userName);
    const request = world.joinRequests.find(({ personId }) => personId === id);
    answerJoinRequest(service, found(request, `No request of "${userName}".`), isApproved);
  });

  addSwitch('meeting', body => {
    const { startsIn, minutes, ...fields } = read(body, { startsIn: optional(whole), minutes: optional(whole) });
    const event = found(eventById(world, teamTalk.id), 'The team talk has been deleted.');
    const startTime = whole(startsIn) ? now() + startsIn * 60 : event.startTime;
    const length = whole(minutes) ? minutes * 60 : event.endTime - event.startTime;
    const recurrenceRule = ruleFrom(startTime, event.timeZone?.name ?? 'UTC', 'FREQ=DAILY;INTERVAL=1');
    Object.assign(event, { startTime, endTime: startTime + length, recurrenceRule }, fields);
  });

  addSwitch('recording', () => found(world.recording, 'No recording has been finished.'));

  addSwitch('mails', () => world.mails);

  addSwitch('sign-out', body => {
    const { userName, isQuiet } = read(body, { userName: text, isQuiet: optional(flag) });
    const { id } = personNamed(world, userName);
    sessions.close(({ personId }) => personId === id);
    if (!isQuiet) hub.signOut(({ personId }) => personId === id);
  });

  addSwitch('drop', body => {
    const { userName, seconds } = read(body, { userName: optional(text), seconds: optional(whole) });
    const id = userName && personNamed(world, userName).id;
    hub.drop(({ personId }) => !id || personId === id, seconds ?? 0);
  });

  addSwitch('reset', () => {
    plans = [];
    reset();
  });
}

function isFor({ path, method }: PlannedAnswer, requestMethod: string, url: string) {
  const asked = url.replace(/^\/api\//, '').replace(/\/?(\?.*)?$/, '');
  const isPath = path.endsWith('*') ? asked.startsWith(path.slice(0, -1)) : asked === path;
  return isPath && (path.startsWith('/') || url.startsWith('/api/')) && (!method || method === requestMethod);
}

const personNamed = (world: World, name: string) =>
  found(
    world.people.find(({ userName }) => userName === name),
    `Nobody is called "${name}".`,
  );
