import { ChangeDetectionStrategy, Component } from '@angular/core';
import { select } from '@ngxs/store';
import { RoleState } from '../data/role.state';
import { RolesAccessSelectors } from '../data/roles-access.selectors';
import { RolePageComponent } from './role-page.component';

@Component({
  selector: 'zel-role-edit',
  imports: [RolePageComponent],
  template: '<zel-role-page [role]="role()" [canEdit]="canEdit()" />',
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RoleEditComponent {
  protected readonly role = select(RoleState.role);
  protected readonly canEdit = select(RolesAccessSelectors.canEdit);
}
