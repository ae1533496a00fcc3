import { randomBytes } from 'node:crypto';
import type { FastifyReply, FastifyRequest } from 'fastify';
import { AvailabilityStatus } from '../../src/core/enums/people';
import { openTeam } from '../changes';
import { toCurrentUser, type Person } from '../data/people';
import { accessesOf } from '../data/rights';
import { toProgram } from '../data/teams';
import { contactIdsOf, teamById, teamsOf } from '../data/world';
import { idIn, oneOf, read, text } from '../input';
import { allow, found, refuse } from '../refusal';
import { withoutSession, type Area } from '../service';

const monthInSeconds = 30 * 24 * 3600;

export const authorization: Area = (api, service) => {
  const { world, hub, sessions, cookieName } = service;
  const resetLinks = new Map<string, Person>();

  const signIn = (person: Person, { session, headers }: FastifyRequest, reply: FastifyReply) => {
    sessions.close(({ token }) => token === session?.token);
    const { token } = sessions.open(person.id, person.currentProgramId);
    if (headers['nativeapp']) reply.header('access-token', token);
    else reply.setCookie(cookieName, token, { path: '/', httpOnly: true, sameSite: 'lax', maxAge: monthInSeconds });
    return toCurrentUser(world, person);
  };
  const findPerson = (name: string) => {
    const wanted = name.trim().toLowerCase();
    return world.people.find(({ userName, email }) => userName === wanted || email === wanted);
  };
  const whoseLink = (body: unknown) => {
    const { id, tempPassword } = read(body, { id: text, tempPassword: text });
    const person = resetLinks.get(tempPassword);
    return person && String(person.id) === id ? person : refuse(400, 'This link is no longer valid.');
  };

  api.post('/Authorization/Login', withoutSession, (request, reply) => {
    const { userName, password } = read(request.body, { userName: text, password: text });
    const person = findPerson(userName);
    if (person?.password !== password) refuse(400, 'Incorrect username or password. Please try again.');
    return signIn(person, request, reply);
  });

  api.put('/Authorization/Logout', ({ session }, reply) => {
    sessions.close(({ token }) => token === session.token);
    reply.clearCookie(cookieName, { path: '/' });
    hub.signOut(({ token }) => token === session.token);
  });

  api.get('/Authorization/GetCurrent', ({ person }) => toCurrentUser(world, person));

  api.get('/Authorization/RefreshUserPrincipal', ({ person }) => toCurrentUser(world, person));

  api.get('/Authorization/CheckCurrent', withoutSession, ({ person }) => person && toCurrentUser(world, person));

  api.get('/Authorization/GetCurrentPrograms', ({ person }) => teamsOf(world, person.id).map(toProgram));

  api.get('/Authorization/GetProgramsAccess', ({ person }) =>
    teamsOf(world, person.id).map(({ id }) => ({ programId: id, accesses: accessesOf(world, person, id) })),
  );

  api.get('/Authorization/GetDemoEnvironment', () => null);

  api.put('/Authorization/SetProgram/:id', ({ person, params }) => {
    const team = found(teamById(world, idIn(params)), 'This team no longer exists.');
    allow(person.isAdmin || teamsOf(world, person.id).includes(team), 'You are not a member of this team.');
    openTeam(service, person, team.id);
    return toCurrentUser(world, person);
  });

  for (const call of ['UpdateAvailabilityStatus', 'UpdateAvailabilityStatusByCall'] as const) {
    api.put(`/Authorization/${call}`, ({ person, body }) => {
      const { availabilityStatus } = read(body, { availabilityStatus: oneOf(AvailabilityStatus) });
      person.availabilityStatus = availabilityStatus;
      hub.send(contactIdsOf(world, person.id), call, { personId: person.id, availabilityStatus });
    });
  }

  api.post('/Authorization/ChangePassword', ({ person, body }) => {
    const { oldPassword, password } = read(body, { oldPassword: text, password: text });
    if (oldPassword !== person.password) refuse(400, 'Your current password is incorrect.');
    person.password = password;
  });

  api.post('/Authorization/ForgotPassword', withoutSession, ({ body }) => {
    const { userName } = read(body, { userName: text });
    const person = found(findPerson(userName), 'No account has this email or username.');
    const tempPassword = randomBytes(8).toString('hex');
    resetLinks.set(tempPassword, person);
    console.log(`Email to ${person.email}: a new password can be set with ${person.id}/${tempPassword}`);
    return { userName };
  });

  api.post('/Authorization/ValidateTempPassword', withoutSession, ({ body }) => toCurrentUser(world, whoseLink(body)));

  api.post('/Authorization/LoginForResetPassword', withoutSession, (request, reply) =>
    signIn(whoseLink(request.body), request, reply),
  );

  api.post('/Authorization/UpdateExpiredPassword', ({ person, body }) => {
    const { newPassword, confirmPassword } = read(body, { newPassword: text, confirmPassword: text });
    if (newPassword !== confirmPassword) refuse(400, 'The passwords don’t match.');
    person.password = newPassword;
    resetLinks.forEach((owner, link) => owner === person && resetLinks.delete(link));
  });
};
