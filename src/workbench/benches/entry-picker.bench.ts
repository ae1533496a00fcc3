import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { BenchCaseComponent } from '../bench-case.component';
import { injectFilePickerOpeners } from './inject-file-picker-openers';
import type { SelectEntriesAnswer } from '~/files/picker/data/select-entries-sheet-data';
import { FileManagerModule } from '~/files/picker/file-manager.module';
import { BaseHubConnectionComponent } from '~/hub/base-hub-connection.component';

@Component({
  imports: [BenchCaseComponent, FileManagerModule, MatButton],
  template: `
    <bench-case name="callers">
      @for (caller of callers; track caller[0]) {
        <button matButton="outlined" type="button" (click)="showPickedEntries(caller[1])">{{ caller[0] }}</button>
      }
    </bench-case>
    <bench-case name="answer">
      <output>{{ answer() }}</output>
    </bench-case>
  `,
  styles: `
    button {
      margin: 0 8px 8px 0;
    }

    output {
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EntryPickerBench extends BaseHubConnectionComponent {
  protected readonly callers = Object.entries(injectFilePickerOpeners());
  protected readonly answer = signal('');

  protected async showPickedEntries(pick: () => Promise<SelectEntriesAnswer | undefined>) {
    const answer = await pick();
    if (!answer) this.answer.set('Nothing');
    else if ('files' in answer) this.answer.set(answer.files.map(({ name }) => name).join(', '));
    else this.answer.set(answer.src ? `Player: ${answer.src}` : `Link: ${answer.url}`);
  }
}
