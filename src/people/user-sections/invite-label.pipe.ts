import { Pipe, type PipeTransform, inject } from '@angular/core';
import type { PersonProgramStatus } from '~/core/enums/people';
import { PersonProgramStatusHelper } from '~/people/data/person-program-status.helper';

/** Returns the status of an invitation as text. The pipe is impure, so that the text changes with the language. */
@Pipe({ name: 'inviteLabel', pure: false })
export class InviteLabelPipe implements PipeTransform {
  private readonly statuses = inject(PersonProgramStatusHelper);

  transform(status: PersonProgramStatus | null | undefined) {
    return this.statuses.label(status);
  }
}
