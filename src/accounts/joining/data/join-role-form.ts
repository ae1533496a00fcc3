import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { Store, select } from '@ngxs/store';
import { EMPTY, map, tap } from 'rxjs';
import * as JoinTeamActions from './join-team.actions';
import { JoinTeamState } from './join-team.state';

/** The second step into a team, for a screen that provides it and binds `group` to the store at `path`. */
@Injectable()
export class JoinRoleForm {
  private readonly store = inject(Store);
  private readonly destroyRef = inject(DestroyRef);

  readonly path = JoinTeamState.roleFormPath;
  readonly role = new FormControl<number | null>(null, Validators.required);
  readonly group = new FormGroup({ role: this.role });

  readonly team = select(JoinTeamState.teamJoining);
  readonly roles = select(JoinTeamState.teamRoles);
  readonly isInvalid = toSignal(this.role.statusChanges.pipe(map(() => this.role.invalid)), { initialValue: true });
  /** Stays true after a success: the button is still there while its dialog slides away. */
  readonly isSending = signal(false);

  constructor() {
    // A role belongs to the team that it was chosen for.
    this.store
      .select(JoinTeamState.codeResult)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.role.reset());
  }

  /** Answers once the person has joined or asked to. A failure has been told. */
  send() {
    this.role.markAsTouched();
    if (this.role.invalid || this.isSending()) return EMPTY;
    this.isSending.set(true);
    return this.store
      .dispatch(new JoinTeamActions.SelectTeamRole())
      .pipe(tap({ error: () => this.isSending.set(false) }), takeUntilDestroyed(this.destroyRef));
  }
}
