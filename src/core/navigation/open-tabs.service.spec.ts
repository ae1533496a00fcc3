import { OpenTabsService } from './open-tabs.service';

/** Channels of one name within the test, without the delay of real ones. */
class FakeChannel {
  static readonly open = new Set<FakeChannel>();
  onmessage: (event: { data: unknown }) => void = () => undefined;

  constructor(readonly name: string) {
    FakeChannel.open.add(this);
  }

  postMessage(data: unknown) {
    for (const other of FakeChannel.open) {
      if (other !== this && other.name === this.name) other.onmessage({ data });
    }
  }

  close() {
    FakeChannel.open.delete(this);
  }
}

describe('OpenTabsService', () => {
  afterEach(() => vi.unstubAllGlobals());

  it('keeps true in the newest tab only, also after that tab has closed', () => {
    vi.stubGlobal('BroadcastChannel', FakeChannel);
    const older = new OpenTabsService();
    new FakeChannel('website_tabs').postMessage('closed');
    expect(older.lastOpenedTab).toBe(true);

    const newer = new OpenTabsService();
    expect([older.lastOpenedTab, newer.lastOpenedTab]).toEqual([false, true]);

    newer.ngOnDestroy();
    expect(older.lastOpenedTab).toBe(false);
  });

  it('counts every tab as the newest where tabs cannot talk to each other', () => {
    vi.stubGlobal('BroadcastChannel', undefined);
    delete (window as { BroadcastChannel?: unknown }).BroadcastChannel;
    expect(new OpenTabsService().lastOpenedTab).toBe(true);
  });
});
