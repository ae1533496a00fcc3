import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { QvImgBgDirective } from './qv-img-bg.directive';
import { AppLifecycle } from '~/native/app-lifecycle';

@Component({
  imports: [QvImgBgDirective],
  template: `
    <div qv-img-bg [srcValue]="photo()"></div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class PhotoComponent {
  readonly photo = signal<string | null>('slow.png');
}

const downloads = new Map<string, { finish: () => void; fail: () => void }>();

class PictureInDownload {
  src = '';

  decode() {
    return new Promise<void>((finish, fail) => downloads.set(this.src, { finish, fail }));
  }
}

it('keeps a photo until the next one has loaded, and never goes back to an older one', async () => {
  vi.stubGlobal('Image', PictureInDownload);
  const lifecycle = { ready: () => Promise.resolve() };
  TestBed.configureTestingModule({ providers: [{ provide: AppLifecycle, useValue: lifecycle }] });
  const fixture = TestBed.createComponent(PhotoComponent);
  const shown = async () => {
    await new Promise(resolve => setTimeout(resolve));
    await fixture.whenStable();
    return fixture.nativeElement.firstChild.style.backgroundImage.match(/\w+\.png/)?.[0];
  };
  const show = async (photo: string) => {
    fixture.componentInstance.photo.set(photo);
    await shown();
  };

  expect(await shown()).toBeUndefined();
  await show('second.png');
  downloads.get('second.png')!.finish();
  expect(await shown()).toBe('second.png');
  downloads.get('slow.png')!.finish();
  expect(await shown()).toBe('second.png');
  await show('third.png');
  expect(await shown()).toBe('second.png');
  downloads.get('third.png')!.fail();
  expect(await shown()).toBeUndefined();
  vi.unstubAllGlobals();
});
