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
  const onReplaced = vi.fn();
  tab.personReplaced.subscribe(onReplaced);
  if (personId) tab.announce(personId);
  return { tab, onReplaced };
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

it('tells the tabs of one person that the session is now somebody else’s', () => {
  vi.stubGlobal('BroadcastChannel', FakeChannel);
  const tabs = [openTab(1), openTab(), openTab(1)];
  expect(tabs.map(({ onReplaced }) => onReplaced.mock.calls.length)).toEqual([0, 0, 0]);
  openTab(2);
  expect(tabs.map(({ onReplaced }) => onReplaced.mock.calls.length)).toEqual([1, 0, 1]);
});

it('counts every tab as the newest where tabs cannot talk to each other', () => {
  vi.stubGlobal('BroadcastChannel', undefined);
  delete (window as { BroadcastChannel?: unknown }).BroadcastChannel;
  expect(openTab(1).tab.lastOpenedTab).toBe(true);
});
