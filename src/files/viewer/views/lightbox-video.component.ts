import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  type OnDestroy,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatIcon } from '@angular/material/icon';
import { from, timer } from 'rxjs';
import { LightboxLayoutComponent } from './lightbox-layout.component';
import { LightboxView } from './lightbox-view';
import { BrowserHelper } from '~/core/helpers/browser.helper';
import { FileUrlHelper } from '~/core/helpers/file-url.helper';
import { FileService } from '~/core/images/file.service';
import { DeviceFiles } from '~/native/device-files';

const reloadDelay = 2500;
/** Of the strip at the foot in which browsers draw their controls. */
const controlsHeight = 72;

@Component({
  selector: 'zel-lightbox-video',
  imports: [LightboxLayoutComponent, MatIcon],
  templateUrl: './lightbox-video.component.html',
  styleUrl: './lightbox-video.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LightboxVideoComponent extends LightboxView implements OnDestroy {
  private readonly fileService = inject(FileService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly player = viewChild.required<ElementRef<HTMLVideoElement>>('player');

  private readonly source = computed(() => this.file().videoSource || this.file().source);
  protected readonly address = computed(() => FileUrlHelper.withServerOrigin(this.source()));
  protected readonly copyOnDevice = signal<string | null>(null);
  protected readonly isPaused = signal(true);
  protected readonly isMouseOn = signal(false);
  protected readonly hasFocus = signal(false);
  private readonly isTouched = signal(false);
  /** Fingers can't hover: they get the controls when they have paused. */
  protected readonly hasControls = computed(
    () => this.isMouseOn() || this.hasFocus() || (this.isTouched() && this.isPaused()),
  );
  protected readonly isTap = signal(false);
  private mayFetchCopy = inject(DeviceFiles).keepsLocalCopies;
  private readonly pendingReload = timer(reloadDelay)
    .pipe(takeUntilDestroyed())
    .subscribe(() => this.isLoaded() || this.player().nativeElement.load());

  ngOnDestroy() {
    this.player().nativeElement.pause();
  }

  protected onError(cause: Event) {
    this.isLoaded.set(false);
    if (this.mayFetchCopy) this.fetchCopy();
    else if (this.pendingReload.closed) this.fail(cause);
  }

  protected onTouchEnd(event: TouchEvent) {
    const { bottom } = this.player().nativeElement.getBoundingClientRect();
    const isOnControls = this.hasControls() && event.changedTouches[0].clientY > bottom - controlsHeight;
    if (!this.isTap() || isOnControls) return;
    event.stopPropagation();
    this.isTouched.set(true);
    this.togglePlay(event);
  }

  /** Other browsers do this by themselves. */
  protected onClick(event: Event) {
    if (BrowserHelper.isEdge()) this.togglePlay(event);
  }

  private togglePlay(event: Event) {
    event.preventDefault();
    const player = this.player().nativeElement;
    if (player.paused) player.play().catch(() => undefined);
    else player.pause();
  }

  /** A phone's token is with its own side: what the player is refused, the device can still fetch. */
  private fetchCopy() {
    this.mayFetchCopy = false;
    this.pendingReload.unsubscribe();
    from(this.fileService.getFullSrc(this.source()))
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({ next: address => this.copyOnDevice.set(address), error: failure => this.fail(failure) });
  }
}
