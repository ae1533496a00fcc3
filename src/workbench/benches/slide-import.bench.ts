import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { dispatch, select } from '@ngxs/store';
import { BenchCaseComponent } from '../bench-case.component';
import { injectFilePickerOpeners } from './inject-file-picker-openers';
import { ParseTaskStatus } from '~/files/data/files.enums';
import * as SlideSelectActions from '~/files/picker/data/slide-select.actions';
import { SlideSelectState } from '~/files/picker/data/slide-select.state';
import { FileManagerModule } from '~/files/picker/file-manager.module';
import { SlideSelectModule } from '~/files/picker/slide-select.module';
import { BaseHubConnectionComponent } from '~/hub/base-hub-connection.component';

@Component({
  imports: [BenchCaseComponent, FileManagerModule, MatButton, SlideSelectModule],
  template: `
    <bench-case name="document">
      <div class="zone" (dragover)="$event.preventDefault()" (drop)="parseDroppedFile($event)">
        Drop a PDF here, or
        <button matButton="outlined" type="button" (click)="selectDocument()">Pick one</button>
      </div>
    </bench-case>
    <bench-case name="task">
      <output>{{ status() }}</output>
    </bench-case>
    <bench-case name="slides">
      @for (slide of slides(); track $index) {
        <img [alt]="'Slide ' + ($index + 1)" [src]="slide.content" />
      }
    </bench-case>
  `,
  styles: `
    .zone {
      padding: 24px;
      border: 1px dashed var(--ink-soft);
    }

    img {
      width: 160px;
      margin: 0 8px 8px 0;
      border: 1px solid var(--hairline);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SlideImportBench extends BaseHubConnectionComponent {
  private readonly callers = injectFilePickerOpeners();
  private readonly parseFile = dispatch(SlideSelectActions.ParseFile);
  private readonly parseFileById = dispatch(SlideSelectActions.ParseFileById);
  private readonly images = select(SlideSelectState.images);
  private readonly task = select(SlideSelectState.task);

  protected readonly status = computed(() => (this.task() ? ParseTaskStatus[this.task()!.taskStatus] : 'None'));
  protected readonly slides = computed(() => (this.task()?.taskStatus === ParseTaskStatus.End ? this.images() : []));

  protected async selectDocument() {
    const answer = await this.callers.slides();
    if (answer && 'files' in answer) this.parseFileById(answer.files[0].id);
  }

  protected parseDroppedFile(event: DragEvent) {
    event.preventDefault();
    const file = event.dataTransfer?.files[0];
    if (file) this.parseFile(file);
  }
}
