import { randomBytes } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import type { ProgramInvite } from '../../src/accounts/data/program-invite';
import { PersonProgramStatus } from '../../src/core/enums/people';
import { isSolved } from '../captcha';
import { addMember, removeMember } from '../changes';
import { isOpen, memberOf, roleOf, toProgramInvite, toRegistrationInvite, type Invitation } from '../data/invitations';
import { createPerson, personByEmail, personByLogin } from '../data/people';
import { now } from '../data/time';
import { memberIdsOf, nextId, personById } from '../data/world';
import { optional, read, text } from '../input';
import { allow, found, refuse } from '../refusal';
import { withoutSession, type Area } from '../service';
import type { Wire } from '../wire';

type ByLink = FastifyRequest<{ Params: { guid: string } }>;

const gone = 'This invitation is no longer valid.';
const answered = 'This invitation has been answered already.';

/** New accounts, and the answers to invitations: all before the sign-in. */
export const registration: Area = (api, service) => {
  const { world } = service;

  const byGuid = (guid: string) =>
    world.invitations.find(invitation => invitation.guid === guid && memberOf(world, invitation));
  const inviteeOf = ({ personId }: Invitation) => personById(world, personId)!;
  const isUnclaimed = (invitation: Invitation) => !inviteeOf(invitation).hasAccount;

  const readInvitation = (body: unknown) => found(byGuid(read(body, { guid: text }).guid), gone);

  const accept = (invitation: Invitation) => addMember(service, inviteeOf(invitation), roleOf(world, invitation));

  const accountIn = (body: unknown, email: string) => {
    const { password, confirmPassword } = read(body, { password: text, confirmPassword: text });
    if (!/^(?=.*\d)(?=.*[A-Z]).{8,}$/.test(password)) refuse(400, 'The password doesn’t meet the requirements.');
    if (password !== confirmPassword) refuse(400, 'The passwords don’t match.');
    return { email, userName: email, password, hasAccount: true, canCreateProgram: true, updateTime: now() };
  };

  api.post('/RegistrationUser/Register', withoutSession, ({ body, headers }) => {
    const fields = { email: text, firstName: text, lastName: text, phoneNumber: text, recaptcha: text };
    const { email, firstName, lastName, phoneNumber, recaptcha } = read(body, fields);
    if (!headers['nativeapp'] && !isSolved(recaptcha)) refuse(400, 'The captcha wasn’t solved.');
    const account = accountIn(body, email.trim().toLowerCase());
    if (personByEmail(world, email)) refuse(400, 'An account with this email exists already.');
    world.people.push(createPerson({ id: nextId(world.people), firstName, lastName, phoneNumber, ...account }));
  });

  api.get('/RegistrationUser/GetRegistrationInvite/:guid', withoutSession, ({ params }: ByLink) => {
    const invitation = byGuid(params.guid);
    return invitation && isUnclaimed(invitation) ? toRegistrationInvite(world, invitation) : null;
  });

  api.post('/RegistrationUser', withoutSession, ({ body }) => {
    const invitation = readInvitation(body);
    if (!isUnclaimed(invitation)) refuse(400, answered);
    const person = inviteeOf(invitation);
    Object.assign(person, accountIn(body, person.email));
    accept(invitation);
    return toRegistrationInvite(world, invitation);
  });

  api.post('/RegistrationUser/ConfirmRegistrationInvite', withoutSession, ({ body }) => {
    const invitation = readInvitation(body);
    const { existEmail, password } = read(body, { existEmail: text, password: text });
    const person = personByLogin(world, existEmail);
    if (person?.password !== password) refuse(400, 'Incorrect username or password. Please try again.');
    // The client confirms again when the sign-in that follows has failed.
    if (invitation.personId === person.id) return;
    if (!isUnclaimed(invitation)) refuse(400, answered);
    if (memberIdsOf(world, invitation.programId).includes(person.id)) {
      refuse(400, 'You’re already a member of this team.');
    }
    const role = roleOf(world, invitation);
    removeMember(service, inviteeOf(invitation), invitation.programId);
    invitation.personId = person.id;
    addMember(service, person, role);
  });

  api.get('/RegistrationUser/GetProgramInvite/:guid', withoutSession, ({ params }: ByLink) => {
    const invitation = byGuid(params.guid);
    return invitation && !isUnclaimed(invitation) ? toProgramInvite(world, invitation) : null;
  });

  /** A wrong password is an answer like any other, not a refusal. */
  const byPassword = (path: string, onVerified: (invitation: Invitation) => void) =>
    api.post(path, withoutSession, ({ body }): Wire<ProgramInvite> => {
      const invitation = readInvitation(body);
      if (isUnclaimed(invitation)) refuse(404, gone);
      const person = inviteeOf(invitation);
      if (read(body, { password: text }).password !== person.password) return toProgramInvite(world, invitation);
      onVerified(invitation);
      return { ...toProgramInvite(world, invitation), isVerified: true, token: invitation.token };
    });

  byPassword('/RegistrationUser/ConfirmInvitation', invitation => {
    if (isOpen(world, invitation)) accept(invitation);
  });

  byPassword('/RegistrationUser/VerifyUser', invitation => {
    invitation.token ??= randomBytes(16).toString('hex');
  });

  api.post('/RegistrationUser/DeclineInvitation', withoutSession, ({ body }) => {
    const invitation = readInvitation(body);
    const { token, declineMessages } = read(body, { token: optional(text), declineMessages: text });
    allow(!!token && token === invitation.token, 'Please confirm your password first.');
    const member = memberOf(world, invitation)!;
    if (member.status === PersonProgramStatus.InviteDeclined) return;
    if (!isOpen(world, invitation)) refuse(400, answered);
    member.status = PersonProgramStatus.InviteDeclined;
    invitation.declineMessages = declineMessages;
  });
};
