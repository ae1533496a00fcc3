import { ChangeDetectionStrategy, Component } from '@angular/core';

/** One post, to which links and notifications lead. */
@Component({ selector: 'dashboard-post', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class DashboardPostComponent {}
