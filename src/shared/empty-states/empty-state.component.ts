import { ChangeDetectionStrategy, Component, NgModule, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/**
 * Fills the place of a list that has nothing to show. Whoever may create the first entry does so by the title.
 * The attribute `capitals` writes the title in capitals; `small` leaves a line of text, for a section among others.
 */
@Component({
  selector: 'zel-empty-state',
  imports: [MatIcon],
  template: `
    <div class="sign">
      <mat-icon aria-hidden="true">{{ icon() }}</mat-icon>
    </div>
    @if (title(); as title) {
      @if (canCreate()) {
        <button
          type="button"
          id="empty-state-create"
          class="title clickable"
          [innerHTML]="title"
          (click)="createItem.emit()"
        ></button>
      } @else {
        <h2 id="empty-state-create" class="title" [innerHTML]="title"></h2>
      }
    }
    @if (message(); as message) {
      <div class="message" [innerHTML]="message"></div>
    }
  `,
  styleUrl: './empty-state.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmptyStateComponent {
  readonly icon = input('inbox');
  /** May hold markup, like the message. */
  readonly title = input<string | null>();
  readonly message = input<string | null>();
  readonly canCreate = input(false);
  readonly createItem = output();
}

@NgModule({ imports: [EmptyStateComponent], exports: [EmptyStateComponent] })
export class EmptyStateModule {}
