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

/** Nothing leaves this machine: an email is printed, and kept for the switch "mails". */
export function sendMail(world: World, mail: Mail) {
  world.mails.push(mail);
  console.log(`Email to ${mail.to}: ${mail.subject}\n  ${mail.link}`);
}
