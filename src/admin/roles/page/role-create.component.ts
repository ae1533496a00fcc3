import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { SetupEmptyRole } from '../data/roles.actions';
import { RolePageComponent } from './role-page.component';

@Component({
  selector: 'zel-role-create',
  imports: [RolePageComponent],
  template: '<zel-role-page />',
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RoleCreateComponent {
  constructor() {
    inject(Store).dispatch(new SetupEmptyRole());
  }
}
