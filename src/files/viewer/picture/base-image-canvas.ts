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
import { BuildConfiguration } from '~/core/build/build-configuration';
import { FileService } from '~/core/images/file.service';
import { loadImage } from '~/core/images/load-image';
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

  /** The picture as it is turned now, as a PNG. A photo takes a second or two: so not with every turn. */
  getCanvasImage() {
    return new Promise<Blob>((resolve, reject) =>
      this.canvas().toBlob(blob => (blob ? resolve(blob) : reject(new Error('The canvas gave no picture')))),
    );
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
      .pipe(switchMap(loadReadable))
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
    const canvas = this.canvas();
    // To some browsers a drawing that names no size has none.
    const [width, height] = [image.naturalWidth || canvas.width, image.naturalHeight || canvas.height];
    [canvas.width, canvas.height] = this.angleInDegrees % 180 ? [height, width] : [width, height];
    const ctx = canvas.getContext('2d')!;
    ctx.translate(canvas.width / 2, canvas.height / 2);
    ctx.rotate((this.angleInDegrees * Math.PI) / 180);
    ctx.drawImage(image, -width / 2, -height / 2, width, height);
    this.setCanvasStyles();
  }
}

/** A canvas gives no copy of a picture from another origin unless its server has agreed. If it won't, it still shows. */
function loadReadable(address: string) {
  const { serverOrigin } = BuildConfiguration;
  if (!serverOrigin || !address.startsWith(`${serverOrigin}/`)) return loadImage(address);
  return loadImage(address, 'use-credentials').catch(() => loadImage(address));
}
