import { LoadTemplates } from './templates.actions';
import { TemplatesSelectors } from './templates.selectors';
import { TemplatesState } from './templates.state';
import { SearchRequest } from '~/core/models/search-request';
import { setUpSignedIn } from '~/testing/signed-in';

it('offers the public templates by name, and no default while that one is private', () => {
  const { store, answer } = setUpSignedIn([TemplatesState]);
  store.dispatch(new LoadTemplates(new SearchRequest()));
  answer('TemplateList/Get', [
    { id: 1, name: 'beta' },
    { id: 2, name: 'Draft', isDefault: true, isFaded: true },
    { id: 3, name: ' Alpha' },
  ]);
  expect(store.selectSnapshot(TemplatesSelectors.activeTemplates).map(({ id }) => id)).toEqual([3, 1]);
  expect(store.selectSnapshot(TemplatesSelectors.defaultId)).toBeUndefined();
});
