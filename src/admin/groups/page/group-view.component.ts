import { ChangeDetectionStrategy, Component } from '@angular/core';
import { select } from '@ngxs/store';
import { GroupSelectors } from '../data/group.selectors';
import { createGroupForm } from './group-form';
import { GroupComponent } from './group.component';

@Component({
  selector: 'zel-group-view',
  imports: [GroupComponent],
  template: '<zel-group [members]="members()" [formGroup]="formGroup" />',
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupViewComponent {
  protected readonly members = select(GroupSelectors.groupMembers);
  protected readonly formGroup = createGroupForm();
}
