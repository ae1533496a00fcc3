import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';

@Component({
  selector: 'user-advanced-footer',
  imports: [MatButton, MatIcon, TranslatePipe],
  template: `
    @if (editMode()) {
      <button matButton="outlined" type="button" (click)="close.emit()">
        <mat-icon>cancel</mat-icon>
        {{ 'CALENDAR.CANCEL' | translate }}
      </button>
      <button
        matButton="outlined"
        class="last"
        disabledInteractive
        type="button"
        [disabled]="!canSave()"
        (click)="canSave() && save.emit()"
      >
        <mat-icon>save</mat-icon>
        {{ 'CALENDAR.SAVE' | translate }}
      </button>
    } @else {
      @if (canDelete()) {
        <button matButton="outlined" class="delete" type="button" (click)="delete.emit()">
          <mat-icon>delete</mat-icon>
          {{ 'CALENDAR.DELETE' | translate }}
        </button>
      }
      @if (canEdit()) {
        <button matButton="outlined" class="last" type="button" (click)="edit.emit()">
          <mat-icon>edit</mat-icon>
          {{ 'CALENDAR.EDIT' | translate }}
        </button>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      align-items: center;
      gap: 8px;
      min-height: max(50px, var(--hit) + 12px);
      padding: 0 12px;
      border-top: 1px solid var(--hairline);
    }

    button {
      --mat-button-outlined-horizontal-padding: 16px;

      text-transform: uppercase;
    }

    .delete {
      --mat-button-outlined-label-text-color: var(--danger);
    }

    .last {
      margin-left: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserAdvancedFooterComponent {
  readonly editMode = input(false);
  readonly canEdit = input(false);
  readonly canDelete = input(false);
  readonly canSave = input(false);

  readonly edit = output();
  readonly delete = output();
  readonly close = output();
  readonly save = output();
}
