import { FormControl, FormGroup, Validators } from '@angular/forms';

/** What a position is called. */
export function createPositionGroup(name: string) {
  return new FormGroup({ cardName: new FormControl(name, { nonNullable: true, validators: Validators.required }) });
}

export type PositionGroup = ReturnType<typeof createPositionGroup>;
