import { ChangeDetectionStrategy, Component, NgModule, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/**
 * Shown in place of an empty list. If the user may create entries, the title is a button that creates the first one.
 * With the attribute `small`, the component is only a line of text.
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
  /** Both the title and the message can contain HTML. */
  readonly title = input<string | null>();
  readonly message = input<string | null>();
  readonly canCreate = input(false);
  readonly createItem = output();
}

@NgModule({ imports: [EmptyStateComponent], exports: [EmptyStateComponent] })
export class EmptyStateModule {}
