import type { Relation } from '~/core/models/relation';
import type { ExistingUser } from '~/core/models/existing-user';

export interface ContactSelection {
  /** Id of the `Relation` record, not of the person who is the contact. */
  contactId: number | null;
  /** Despite its name, the id of the person who is the contact. */
  relationId?: number;
  /**
   * If true, a contact that is already selected stays selected. Otherwise, selecting the contact again unselects it.
   */
  forceSelect?: boolean;
}

export class LoadUserContacts {
  static readonly type = '[UserContacts] Load user contacts';
  /** Id of the person whose contacts are loaded. */
  constructor(readonly payload: number) {}
}

export class GetExistingUser {
  static readonly type = '[UserContacts] Get existing user';
  /** An email address. */
  constructor(readonly payload: string) {}
}

/** Result of the search for an email address: the user who has it, or null. */
export class CheckExistingUserContact {
  static readonly type = '[UserContacts] Check existing user contact';
  constructor(readonly payload: ExistingUser | null) {}
}

export class CreateUserContact {
  static readonly type = '[UserContacts] Create user contact';
  constructor(readonly payload: Relation) {}
}

export class UpdateUserContact {
  static readonly type = '[UserContacts] Update user contact';
  /** @param choosesGuardian Whether to save `payload.isGuardian`. If false, the contact keeps its current flag. */
  constructor(
    readonly payload: Relation,
    readonly choosesGuardian = false,
  ) {}
}

export class DeleteUserContact {
  static readonly type = '[UserContacts] Delete user contact';
  /** Id of the `Relation`, not of the person who is the contact. */
  constructor(readonly payload: number) {}
}

export class InviteUserContact {
  static readonly type = '[UserContacts] Invite user contact';
  constructor(readonly payload: Relation) {}
}

export class ChangeUserContactGuard {
  static readonly type = '[UserContacts] Change user contact guard';
  constructor(readonly payload: Relation) {}
}

export class SelectContact {
  static readonly type = '[UserContacts] Select contact';
  constructor(readonly payload: ContactSelection) {}
}

export class UnselectContact {
  static readonly type = '[UserContacts] Unselect contact';
}
