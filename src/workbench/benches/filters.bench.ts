import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngxs/store';
import { BenchCaseComponent } from '../bench-case.component';
import { AddedProgramRole } from '~/core/session/auth.actions';
import { DatatableFilterValue } from '~/core/models/datatable-filter-value';
import { NamedEntity } from '~/core/models/named-entity';
import { DatatableFilterModule } from '~/shared/filters/datatable-filter.module';

const roles = ['head coach', 'player', 'parent', 'physiotherapist and nutrition consultant'];

@Component({
  imports: [BenchCaseComponent, DatatableFilterModule, ReactiveFormsModule],
  template: `
    <bench-case name="with statuses">
      <zel-datatable-filter-by
        [showDefaultItems]="true"
        [showDefaultItemsChips]="true"
        [filterItems]="people"
        (filterChange)="answer.set($event)"
      />
      <output>{{ answer().items }} {{ answer().defaultItems }}</output>
    </bench-case>
    <bench-case name="stored"><zel-datatable-filter-by [filterItems]="people" [formControl]="stored" /></bench-case>
    <bench-case name="roles"><zel-datatable-filter-by-roles [formControl]="storedRole" /></bench-case>
    <bench-case name="narrow">
      <zel-datatable-filter-by-roles [isMobile]="true" [formControl]="storedRole" />
    </bench-case>
    <bench-case name="without chips"><zel-datatable-filter-by-roles [showChips]="false" /></bench-case>
    <bench-case name="1000 people"><zel-datatable-filter-by [filterItems]="crowd" /></bench-case>
    <bench-case name="nothing to choose"><zel-datatable-filter-by /></bench-case>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FiltersBench {
  private readonly store = inject(Store);

  protected readonly people = ['Maya Okafor', 'Jonas Lind', 'Anton Volkov'].map((name, id) => ({ id, name }));
  protected readonly crowd = Array.from({ length: 1000 }, (_, id) => ({ id, name: `Person ${id}` }));
  protected readonly answer = signal(new DatatableFilterValue());
  protected readonly stored = new FormControl(new DatatableFilterValue({ items: [0, 2] }));
  protected readonly storedRole = new FormControl(new DatatableFilterValue({ items: [4] }));

  constructor() {
    roles.forEach((name, index) => this.store.dispatch(new AddedProgramRole(new NamedEntity({ id: index + 1, name }))));
  }
}
