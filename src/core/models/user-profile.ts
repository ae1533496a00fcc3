import { Person } from './person';

/** The signed-in person's own record. */
export class UserProfile extends Person {}
