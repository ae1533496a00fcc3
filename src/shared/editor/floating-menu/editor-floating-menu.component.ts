import { ChangeDetectionStrategy, Component, type OnInit, input, signal } from '@angular/core';
import { startWith } from 'rxjs';
import type { Editor } from '../editor';
import { FloatingWrapMenuItemComponent, getMediaSelection } from './floating-wrap-menu-item.component';
import { BaseComponent } from '~/core/store/base.component';

@Component({
  selector: 'zel-editor-floating-menu',
  imports: [FloatingWrapMenuItemComponent],
  template: `
    @if (isMedia()) {
      <zel-editor-floating-wrap-menu-item [editor]="editor()" />
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditorFloatingMenuComponent extends BaseComponent implements OnInit {
  readonly editor = input.required<Editor>();

  protected readonly isMedia = signal(false);

  ngOnInit() {
    const editor = this.editor();
    this.subscriptions.push(
      editor.stateChange$.pipe(startWith(null)).subscribe(() => this.isMedia.set(!!getMediaSelection(editor))),
    );
  }
}
