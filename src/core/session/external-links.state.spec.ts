import * as ExternalLinksActions from './external-links.actions';
import { ExternalLinksState } from './external-links.state';
import { LoadFeaturesForUser } from './features.actions';
import { ExternalLink } from '~/core/models/external-link';
import { setUpSignedIn } from '~/testing/signed-in';

const link = { label: 'Shop', source: 'https://shop.example', indexNumber: 5, isEnabled: true };
const unused = (indexNumber: number) => ({ indexNumber, isEnabled: false });

function setUp() {
  const session = setUpSignedIn([ExternalLinksState]);
  return { ...session, links: () => session.store.selectSnapshot(ExternalLinksState.externalLinks) };
}

it.each([
  [[], [unused(0), unused(1), unused(2)]],
  [[link], [link, unused(0), unused(1)]],
  [
    [link, link, link, link],
    [link, link, link, link],
  ],
])('fills up the list that comes with the features', (reply, expected) => {
  const { store, answer, links } = setUp();
  store.dispatch(new LoadFeaturesForUser());
  answer('ExternalLinks', reply);
  expect(links()).toEqual(expected);
});

it('asks again when the team changed before the reply', () => {
  const { store, answer, workIn, links } = setUp();
  store.dispatch(new ExternalLinksActions.GetExternalLinks());
  workIn(2);
  answer('ExternalLinks', [link, link, link]);
  expect(links()).toEqual([]);
  answer('ExternalLinks', []);
  expect(links()).toHaveLength(3);
});

it('drops the former team’s links with the change, not with the reply', () => {
  const { store, answer, workIn, links } = setUp();
  store.dispatch(new ExternalLinksActions.GetExternalLinks());
  answer('ExternalLinks', [link]);
  workIn(2);
  expect(links()).toEqual([]);
});

it('keeps what was saved for a team out of the next one', () => {
  const { store, agreeOnTeam, answer, workIn, links } = setUp();
  const onDone = vi.fn();
  const save = () => {
    store.dispatch(new ExternalLinksActions.SaveExternalLinks([new ExternalLink(link)])).subscribe(onDone);
    answer('ExternalLinks', [link]);
    agreeOnTeam();
  };
  save();
  answer('ExternalLinks/Save', [link]);
  expect(links()).toEqual([link]);
  save();
  workIn(2);
  answer('ExternalLinks/Save', [link]);
  expect(links()).toEqual([]);
  expect(onDone).toHaveBeenCalledTimes(2);
});

it('undoes nothing of what somebody else has saved meanwhile, in the same link or in an empty one', () => {
  const { store, http, answer, agreeOnTeam, links } = setUp();
  store.dispatch(new ExternalLinksActions.GetExternalLinks());
  answer('ExternalLinks', [link]);
  const [first, second, shop] = links().toSorted((a, b) => a.indexNumber! - b.indexNumber!);
  const edited = [first, second, new ExternalLink({ ...shop, label: 'Fan shop' })];
  store.dispatch(new ExternalLinksActions.SaveExternalLinks(edited));
  const tickets = { id: 7, label: 'Tickets', source: 'https://tickets.example', indexNumber: 0, isEnabled: true };
  answer('ExternalLinks', [{ ...link, isEnabled: false }, tickets, unused(1)]);
  agreeOnTeam();
  const { body } = http.expectOne('/api/ExternalLinks/Save').request;
  expect(body).toEqual([tickets, unused(1), { ...link, label: 'Fan shop', isEnabled: false }]);
});
