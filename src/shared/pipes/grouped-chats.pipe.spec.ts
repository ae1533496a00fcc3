import { GroupedChatsPipe } from './grouped-chats.pipe';

it('the conversation list hides empty groups and the conversations of collapsed groups', () => {
  const header = (id: number, expanded: boolean) => ({ id, isGroupHeader: true, expanded });
  const [empty, open, closed, last] = [header(1, true), header(2, true), header(3, false), header(4, true)];
  const entries = [{ id: 10 }, empty, open, { id: 11 }, closed, { id: 12 }, last];
  expect(new GroupedChatsPipe().transform(entries)).toEqual([open, { id: 11 }, closed]);
  expect(new GroupedChatsPipe().transform(undefined)).toEqual([]);
});
