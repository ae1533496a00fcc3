/** Somebody who is about to be added to the team. */
export interface NewUser {
  firstName: string;
  lastName: string;
  /** May be empty. */
  email: string;
  /** A role's id. */
  role: number;
}
