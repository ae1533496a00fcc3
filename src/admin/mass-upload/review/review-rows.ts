import type { FormControl } from '@angular/forms';
import type { PersonGroup, PersonsForm } from './mass-upload-form.service';
import type { ExistingUser } from './review-marks';

export interface MassUploadReviewRow {
  /** The row's position in the form. */
  index: number;
  existProgram?: FormControl<ExistingUser>;
  model: PersonGroup;
  isDuplicate: boolean;
  /** In pixels. Rows are not measured: each keeps room for all that it can show. */
  height: number;
}

export interface ReviewFilters {
  showErrors: boolean;
  showDuplicates: boolean;
}

export type FieldsPerLine = 1 | 2 | 3;

const shownFields = ['firstName', 'middleName', 'lastName', 'email', 'mobilePhone', 'role'];
const itemHeight = 30;
const itemsForLines = [0, 5, 7, 9, 12, 15, 17];
const itemsForExistingUser = { 1: 9, 2: 5, 3: 5 };

export function visiblePositions(form: PersonsForm, { showErrors, showDuplicates }: ReviewFilters) {
  const passes = (row: PersonGroup) =>
    row.enabled && ((showErrors && row.invalid) || (showDuplicates && row.controls['duplicated'].value));
  return form.controls.flatMap((row, position) => ((!showErrors && !showDuplicates) || passes(row) ? position : []));
}

export function arrangeRows(form: PersonsForm, positions: number[], perLine: FieldsPerLine): MassUploadReviewRow[] {
  return positions.map(index => {
    const model = form.at(index);
    const { existProgram, duplicated } = model.controls;
    const lines = Math.ceil(shownFields.filter(field => field in model.controls).length / perLine);
    const items = itemsForLines[lines] + (existProgram ? itemsForExistingUser[perLine] : 0);
    return { index, existProgram, model, isDuplicate: duplicated.value, height: items * itemHeight };
  });
}
