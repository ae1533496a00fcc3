import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  ViewEncapsulation,
  computed,
  effect,
  inject,
  input,
  untracked,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { select } from '@ngxs/store';
import { LinkyPipe } from '~/core/pipes/linky.pipe';
import type { DashboardPost } from '~/core/models/dashboard-post';
import { FileParseExtensionsState } from '~/files/data/file-parse-extensions.state';
import { ContentProcessingService } from '~/wall/data/post-text/content-processing.service';
import { markPictures, markPreviews } from '~/wall/data/post-text/shown-text';

/** Shows a post's text at once; what isn't known yet comes into it without drawing it anew. */
@Component({
  selector: 'zel-post-text',
  template: '',
  styleUrl: './post-text.component.scss',
  providers: [LinkyPipe],
  host: { '(keydown.enter)': 'press($event)', '(keydown.space)': 'press($event)' },
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PostTextComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly linky = inject(LinkyPipe);
  private readonly processing = inject(ContentProcessingService);
  private readonly openImage: string = inject(TranslateService).instant('DASHBOARD.OPEN_IMAGE');
  private readonly previewExtensions = select(FileParseExtensionsState.previewFileExtensions);

  readonly post = input.required<Pick<DashboardPost, 'comment' | 'createDate' | 'updateTime'>>();
  private readonly text = computed(() => this.linky.transform(this.post().comment));

  constructor() {
    effect(() => {
      const text = this.text();
      const { createDate, updateTime } = untracked(this.post);
      const content = this.processing.processAll(text, Math.max(createDate, updateTime ?? 0));
      markPictures(content, this.openImage);
      this.element.replaceChildren(...content.childNodes);
    });
    effect(() => {
      this.text();
      markPreviews(this.element, this.previewExtensions() ?? []);
    });
  }

  /** Neither a picture nor a file's preview is a real button: in the editor their copies must be the same again. */
  protected press(event: Event) {
    const { target } = event;
    if (!(target instanceof HTMLElement && target.matches('[role="button"]'))) return;
    event.preventDefault();
    target.click();
  }
}
