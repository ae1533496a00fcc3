import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { BenchCaseComponent } from '../bench-case.component';
import { EmptyStateModule } from '~/shared/empty-states/empty-state.component';
import { MessageNoDataModule } from '~/shared/empty-states/message-no-data.component';

@Component({
  imports: [BenchCaseComponent, EmptyStateModule, MessageNoDataModule],
  template: `
    <bench-case name="may create">
      <zel-empty-state
        message="Share plans and photos here.<br>Everyone in the team will see them."
        title="Add a <u>post</u>"
        [canCreate]="true"
        (createItem)="created.set(created() + 1)"
      />
      <output>{{ created() }}</output>
    </bench-case>
    <bench-case name="may only look"><zel-empty-state message="Check back later." title="No posts yet" /></bench-case>
    <bench-case name="no title"><zel-empty-state message="Check back later." /></bench-case>
    <bench-case name="nothing found"><zel-message-no-data /></bench-case>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmptyStatesBench {
  protected readonly created = signal(0);
}
