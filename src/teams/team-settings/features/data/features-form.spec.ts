import { createFeaturesForm, linksOf } from './features-form';
import { ProgramFeaturesModel } from './program-features-model';
import { ExternalLink } from '~/core/models/external-link';

it('saves the typed links under the ids that the server has given since the form was built', () => {
  const unsaved = [0, 1].map(indexNumber => new ExternalLink({ indexNumber, isEnabled: false }));
  const form = createFeaturesForm(new ProgramFeaturesModel(), unsaved);
  form.controls.externalLinks.patchValue([{ label: 'Shop' }, { label: 'Tickets' }]);
  expect(linksOf(form, [new ExternalLink({ id: 7, indexNumber: 0, label: 'Old' })])).toMatchObject([
    { id: 7, indexNumber: 0, label: 'Shop' },
    { indexNumber: 1, label: 'Tickets' },
  ]);
});
