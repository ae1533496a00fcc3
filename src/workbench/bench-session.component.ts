import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { filter, switchMap } from 'rxjs';
import { signInAsCoach } from './sign-in-as-coach';
import { StartupResolver } from '~/core/start/startup.resolver';
import { BaseHubConnectionComponent } from '~/hub/base-hub-connection.component';

@Component({ selector: 'bench-hub', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class BenchHubComponent extends BaseHubConnectionComponent {}

/** For widgets that need rights or the hub: shows them once the coach's session is in the store. */
@Component({
  selector: 'bench-session',
  imports: [BenchHubComponent],
  template: `
    @if (isLoaded()) {
      <bench-hub />
      <ng-content />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BenchSessionComponent {
  private readonly startup = inject(StartupResolver);

  protected readonly isLoaded = toSignal(
    toObservable(signInAsCoach()).pipe(
      filter(Boolean),
      switchMap(() => this.startup.resolve()),
    ),
  );
}
