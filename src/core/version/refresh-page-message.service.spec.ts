import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { RefreshPageMessageService } from './refresh-page-message.service';
import { FailureToasts } from '~/core/api/failure-toasts';
import { setUpStore } from '~/testing/store';

const createPage = (mainScript: string) => `<app-root></app-root><script src="${mainScript}" type="module"></script>`;
const missingScript = new TypeError('Failed to fetch dynamically imported module');

afterEach(() => {
  vi.unstubAllGlobals();
  document.body.replaceChildren();
});

it.each([
  ['the server has a new version', createPage('main-2.js'), missingScript, 1],
  ['the server has the same version', createPage('main-1.js'), missingScript, 0],
  ['a public network asks for a sign-in', '<h1>Welcome to our hotel</h1>', missingScript, 0],
  ['the server can’t be reached', null, missingScript, 0],
  ['only a request has failed', createPage('main-2.js'), { status: 500 }, 0],
])(
  'after a failure, the message about a new version appears only if a script of this version is missing (%s)',
  async (_, page, failure, count) => {
    document.body.innerHTML = createPage('main-1.js');
    vi.stubGlobal('fetch', async () => (page ? new Response(page) : Promise.reject(new TypeError('Failed to fetch'))));
    setUpStore([], [provideTranslateService()]);
    const openDialog = vi.spyOn(TestBed.inject(RefreshPageMessageService), 'openDialog').mockResolvedValue();
    TestBed.inject(FailureToasts).show(failure);
    await new Promise(resolve => setTimeout(resolve));
    expect(openDialog).toHaveBeenCalledTimes(count);
  },
);
