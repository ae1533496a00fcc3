import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BenchCaseComponent } from '../bench-case.component';
import { CounterModule } from '~/shared/counter/counter.component';

@Component({
  imports: [BenchCaseComponent, CounterModule],
  template: `
    @for (count of [0, 1, 42, 100]; track count) {
      <bench-case [name]="count.toString()"><zel-counter [count]="count" /></bench-case>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CounterBench {}
