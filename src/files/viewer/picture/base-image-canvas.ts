import {
  DestroyRef,
  Directive,
  type ElementRef,
  type OnInit,
  computed,
  effect,
  inject,
  input,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NEVER, type Observable, from, switchMap } from 'rxjs';
import { drawTurned } from '~/core/images/draw-turned';
import { FileService } from '~/core/images/file.service';
import { loadImage, loadReadable } from '~/core/images/load-image';
import { pngOf } from '~/core/images/png-of';
import { isOfSeparateServer } from '~/core/sanitiser/server-address';
import { DeviceFiles } from '~/native/device-files';

export type TurnDirection = 'left' | 'right';

/** Whether the picture can be shown without the server. */
export function isLocalPicture(source: string, files: DeviceFiles) {
  return /^(data:image\/|blob:)/.test(source) || files.isLocalUpload(source);
}

/** Draws a picture at its own pixel size, and turns it by quarters. */
@Directive({ host: { '(window:resize)': 'setCanvasStyles()' } })
export abstract class BaseImageCanvas implements OnInit {
  private readonly fileService = inject(FileService);
  private readonly deviceFiles = inject(DeviceFiles);
  private readonly destroyRef = inject(DestroyRef);
  private readonly canvasRef = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  readonly src = input.required<string>();
  /** The largest size to ask the server for. */
  readonly width = input<number>();
  readonly height = input<number>();
  readonly leftRotate = input<Observable<void>>(NEVER);
  readonly rightRotate = input<Observable<void>>(NEVER);
  readonly canvasRotate = output<{ direction: TurnDirection }>();
  readonly imageLoaded = output<boolean>();
  readonly loadError = output<unknown>();

  protected readonly canvas = computed(() => this.canvasRef().nativeElement);
  private canvasImage?: HTMLImageElement;
  private angleInDegrees = 0;

  constructor() {
    const source = computed(this.src, { equal: (former, next) => !next || next === former });
    effect(onCleanup => {
      const src = source();
      const load = untracked(() => this.initCanvas(src));
      onCleanup(() => load.unsubscribe());
    });
  }

  ngOnInit() {
    this.obey(this.leftRotate(), () => this.rotate('left'));
    this.obey(this.rightRotate(), () => this.rotate('right'));
  }

  /** The picture as it is turned now, as a PNG. */
  getCanvasImage() {
    return pngOf(this.canvas());
  }

  /** Gives the canvas its size on the screen. */
  protected abstract setCanvasStyles(): void;

  protected obey<Value>(commands: Observable<Value>, act: (value: Value) => void) {
    commands.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(value => this.canvasImage && act(value));
  }

  protected rotate(direction: TurnDirection) {
    this.angleInDegrees = (this.angleInDegrees + (direction === 'right' ? 90 : 270)) % 360;
    this.drawImage(this.canvasImage!);
    this.canvasRotate.emit({ direction });
  }

  private initCanvas(src: string) {
    return from(this.pathOf(src))
      .pipe(switchMap(loadToShow))
      .subscribe({ next: image => this.show(image), error: failure => this.loadError.emit(failure) });
  }

  private async pathOf(src: string) {
    if (!src || isLocalPicture(src, this.deviceFiles)) return src;
    return this.fileService.getFullSrc(src, this.width(), this.height()).catch(() => src);
  }

  private show(image: HTMLImageElement) {
    this.canvasImage = image;
    this.angleInDegrees = 0;
    this.drawImage(image);
    this.imageLoaded.emit(true);
  }

  private drawImage(image: HTMLImageElement) {
    drawTurned(this.canvas(), image, this.angleInDegrees);
    this.setCanvasStyles();
  }
}

/** Where the server doesn't agree to copies, the picture still shows. */
function loadToShow(address: string) {
  const image = loadReadable(address);
  return isOfSeparateServer(address) ? image.catch(() => loadImage(address)) : image;
}
