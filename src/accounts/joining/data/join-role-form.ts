import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { Store, select } from '@ngxs/store';
import { EMPTY, map, tap } from 'rxjs';
import * as JoinTeamActions from './join-team.actions';
import { JoinTeamState } from './join-team.state';

/** Form in which users select the role in which they want to join a team. */
@Injectable()
export class JoinRoleForm {
  private readonly store = inject(Store);
  private readonly destroyRef = inject(DestroyRef);

  // Path in the store with which the template must connect the form.
  readonly path = JoinTeamState.roleFormPath;
  readonly role = new FormControl<number | null>(null, Validators.required);
  readonly group = new FormGroup({ role: this.role });

  readonly team = select(JoinTeamState.teamJoining);
  readonly roles = select(JoinTeamState.teamRoles);
  readonly isInvalid = toSignal(this.role.statusChanges.pipe(map(() => this.role.invalid)), { initialValue: true });
  /**
   * Whether the request to join is being sent. Stays true after a success, because the button is still visible while
   * its dialog closes.
   */
  readonly isSending = signal(false);

  constructor() {
    // When another team is found, clear the selected role, because each team has its own roles.
    this.store
      .select(JoinTeamState.codeResult)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.role.reset());
  }

  /** Joins the team, or requests to join it. Emits when that has succeeded. */
  joinWithSelectedRole() {
    this.role.markAsTouched();
    if (this.role.invalid || this.isSending()) return EMPTY;
    this.isSending.set(true);
    return this.store
      .dispatch(new JoinTeamActions.SelectTeamRole())
      .pipe(tap({ error: () => this.isSending.set(false) }), takeUntilDestroyed(this.destroyRef));
  }
}
