import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { select } from '@ngxs/store';
import { FeatureKind } from '~/core/enums/features';
import { PrimaryMenuItemsSelectors } from '~/frame/data/primary-menu-items.selectors';
import { ToolbarComponent } from '~/shared/toolbars/toolbar.component';

/** The team's wall. */
@Component({
  selector: 'dashboard',
  imports: [ToolbarComponent],
  template: `
    <zel-toolbar [showSearch]="false" [title]="label()">
      <h1>{{ label() }}</h1>
    </zel-toolbar>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardComponent {
  private readonly labels = select(PrimaryMenuItemsSelectors.labels);
  protected readonly label = computed(() => this.labels().get(FeatureKind.Dashboard) ?? '');
}
