import { randomBytes } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import type { Person } from './people';
import type { World } from './world';

export interface Mail {
  to: string;
  subject: string;
  link: string;
}

/** What the link in an email about a forgotten password carries. */
export interface ResetLink {
  personId: number;
  tempPassword: string;
}

/** Where an email's link leads. */
export const originOf = ({ protocol, host }: FastifyRequest) => `${protocol}://${host}`;

/** Nothing leaves this machine: an email is printed, and kept for the switch "mails". */
export function sendMail(world: World, mail: Mail) {
  world.mails.push(mail);
  console.log(`Email to ${mail.to}: ${mail.subject}\n  ${mail.link}`);
}

export function sendResetLink(world: World, { id, email }: Person, origin: string) {
  const tempPassword = randomBytes(8).toString('hex');
  world.resetLinks.push({ personId: id, tempPassword });
  sendMail(world, {
    to: email,
    subject: 'Set a new password',
    link: `${origin}/#/change-password/${id}/${tempPassword}`,
  });
}
