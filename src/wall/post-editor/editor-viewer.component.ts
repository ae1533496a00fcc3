import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { PostEditingDirective } from './post-editing.directive';
import { PostEditorToolbarItem } from './post-editor-toolbar-item';
import { EditorComponent } from '~/shared/editor/editor.component';
import type { ToolbarEntry } from '~/shared/editor/toolbar/editor-toolbar-item';
import { LoadFailureComponent } from '~/shared/load-failure/load-failure.component';

/** The editor of posts. The editing engine is fetched when the first one shows. */
@Component({
  selector: 'zel-editor-viewer',
  imports: [EditorComponent, LoadFailureComponent, PostEditingDirective],
  template: `
    @defer (on immediate) {
      <zel-editor
        zelPostEditing
        #post="zelPostEditing"
        [ariaLabel]="ariaLabel()"
        [autoFocus]="autoFocus()"
        [editable]="editable()"
        [editorControl]="editorControl()"
        [feature]="feature()"
        [isMobile]="isMobile()"
        [isPageView]="isPageView()"
        [label]="label()"
        [placeholder]="placeholder()"
        [plugins]="post.plugins"
        [toolbarItems]="shownItems()"
        (blur)="blur.emit()"
        (focus)="focus.emit()"
      />
    } @placeholder {
      <div class="awaited" [class.below-toolbar]="!isMobile()"></div>
    } @error {
      <zel-load-failure (pressed)="reload()" />
    }
  `,
  styles: `
    :host {
      display: block;
    }

    .awaited {
      height: 160px;
      border-radius: var(--radius);
    }

    .below-toolbar {
      margin-top: 64px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditorViewerComponent {
  readonly editorControl = input.required<AbstractControl>();
  readonly toolbarItems = input<readonly ToolbarEntry[]>();
  readonly placeholder = input<string | null>();
  readonly label = input<string>();
  readonly ariaLabel = input<string>();
  readonly isMobile = input(false);
  readonly isPageView = input(false);
  readonly autoFocus = input(false);
  readonly editable = input(true);
  readonly feature = input<unknown>();
  /** Without it the toolbar offers no link to a quiz. */
  readonly canViewQuiz = input(false);
  readonly focus = output();
  readonly blur = output();

  protected readonly shownItems = computed(() => {
    const items = this.toolbarItems();
    return this.canViewQuiz() ? items : items && withoutQuizzes(items);
  });

  protected reload() {
    location.reload();
  }
}

function withoutQuizzes(items: readonly ToolbarEntry[]): ToolbarEntry[] {
  return items
    .filter(item => item !== PostEditorToolbarItem.Quiz)
    .map(item => (typeof item === 'number' ? item : withoutQuizzes(item)));
}
