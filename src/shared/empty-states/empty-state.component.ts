import { ChangeDetectionStrategy, Component, NgModule, input, output } from '@angular/core';

/** Fills the place of an empty list. Whoever may create the first entry does so by the title. */
@Component({
  selector: 'zel-empty-state',
  template: `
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
    <div class="message" [innerHTML]="message()"></div>
  `,
  styleUrl: './empty-state.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmptyStateComponent {
  /** May hold markup, like the message. */
  readonly title = input<string | null>();
  readonly message = input<string | null>();
  readonly canCreate = input(false);
  readonly createItem = output();
}

@NgModule({ imports: [EmptyStateComponent], exports: [EmptyStateComponent] })
export class EmptyStateModule {}
