import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { BenchCaseComponent } from '../bench-case.component';
import type { ResizedEvent } from '~/shared/element-size/resized.directive';
import { ResizedDirective } from '~/shared/element-size/resized.directive';

@Component({
  imports: [BenchCaseComponent, ResizedDirective],
  template: `
    <bench-case name="Drag the corner">
      <div class="box" (resized)="logSizeChange($event)"></div>
      <ol>
        @for (line of lines(); track $index) {
          <li>{{ line }}</li>
        }
      </ol>
    </bench-case>
  `,
  styles: `
    .box {
      width: 200px;
      height: 100px;
      overflow: hidden;
      background: var(--hover);
      resize: both;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResizedBench {
  protected readonly lines = signal<string[]>([]);

  protected logSizeChange({ oldWidth, oldHeight, newWidth, newHeight }: ResizedEvent) {
    const before = oldWidth === undefined ? 'new' : `${oldWidth} x ${oldHeight}`;
    this.lines.update(lines => [...lines, `${before}: ${newWidth} x ${newHeight}`]);
  }
}
