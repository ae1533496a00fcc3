import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { BenchCaseComponent } from '../bench-case.component';
import { EmptyStateModule } from '~/shared/empty-states/empty-state.component';
import { MessageNoDataModule } from '~/shared/empty-states/message-no-data.component';
import { LoadFailureComponent } from '~/shared/load-failure/load-failure.component';
import { LoadingRowsComponent } from '~/shared/load-failure/loading-rows.component';

@Component({
  imports: [BenchCaseComponent, EmptyStateModule, LoadFailureComponent, LoadingRowsComponent, MessageNoDataModule],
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
    <bench-case name="long words">
      <zel-empty-state message="Здесь пока никого нет." title="Пригласите пользователей" />
    </bench-case>
    <bench-case name="no title"><zel-empty-state message="Check back later." /></bench-case>
    <bench-case name="waiting"><zel-loading-rows /></bench-case>
    <bench-case name="waiting for people"><zel-loading-rows avatars [rowHeight]="60" /></bench-case>
    <bench-case name="failed"><zel-load-failure /></bench-case>
    <bench-case name="nothing found"><zel-message-no-data /></bench-case>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmptyStatesBench {
  protected readonly created = signal(0);
}
