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

afterEach(() => {
  FakeChannel.open.clear();
  vi.unstubAllGlobals();
});

function openTab(personId?: number) {
  const tab = new OpenTabsService();
  const news: string[] = [];
  tab.personReplaced.subscribe(() => news.push('replaced'));
  tab.personArrived.subscribe(() => news.push('arrived'));
  if (personId) tab.announce(personId);
  return { tab, news };
}

it('counts only the newest tab with a session as the last one, also after that tab has closed', () => {
  vi.stubGlobal('BroadcastChannel', FakeChannel);
  const { tab: older } = openTab(1);
  openTab();
  expect(older.lastOpenedTab).toBe(true);

  const { tab: newer } = openTab(1);
  expect([older.lastOpenedTab, newer.lastOpenedTab]).toEqual([false, true]);

  newer.ngOnDestroy();
  expect(older.lastOpenedTab).toBe(false);
});

it('tells the other tabs whose session it is now, unless it is theirs already', () => {
  vi.stubGlobal('BroadcastChannel', FakeChannel);
  const tabs = [openTab(1), openTab(), openTab(1)];
  const news = () => tabs.map(({ news }) => news.splice(0));
  expect(news()).toEqual([[], ['arrived'], []]);
  openTab(2);
  expect(news()).toEqual([['replaced'], ['arrived'], ['replaced']]);
  openTab().tab.announce(null);
  expect(news()).toEqual([['replaced'], [], ['replaced']]);
});

it('counts every tab as the newest where tabs cannot talk to each other', () => {
  vi.stubGlobal('BroadcastChannel', undefined);
  delete (window as { BroadcastChannel?: unknown }).BroadcastChannel;
  expect(openTab(1).tab.lastOpenedTab).toBe(true);
});
