import { Subject } from 'rxjs';
import { AccountForm } from './account-form';
import type { EmailValidationResult, UserValidationApiService } from '~/accounts/data/user-validation-api.service';
import { UserProfile } from '~/core/models/user-profile';

const maya = { id: 7, userName: 'coach', firstName: 'Maya', lastName: 'Okafor', email: 'maya@club.example' };

function setUp(profile: Partial<UserProfile> = maya) {
  const validateEmail = vi.fn((_: object) => new Subject<EmailValidationResult>());
  const form = new AccountForm({ validateEmail } as unknown as UserValidationApiService);
  form.show(new UserProfile(profile));
  return { form, validateEmail };
}

it('keeps the edits and the new photo when a fresh profile arrives, and takes all else from it', () => {
  const { form, validateEmail } = setUp();
  form.edit({ lastName: 'Berg', photo: '/new' });
  form.show(new UserProfile({ ...maya, lastName: 'Stale', photo: '/old', city: 'Oslo' }));

  expect(form.canBeSaved).toBe(true);
  expect(form.toPerson()).toMatchObject({ id: '7', userName: 'coach', lastName: 'Berg', photo: '/new', city: 'Oslo' });
  expect(validateEmail).not.toHaveBeenCalled();
});

it('has nothing to save once the server holds the edits', () => {
  const { form } = setUp();
  form.edit({ lastName: 'Berg' });
  form.show(new UserProfile({ ...maya, lastName: 'Berg' }));
  expect(form.canBeSaved).toBe(false);
});

it.each([
  [{}, { canBeSaved: false, needsCorrection: false }],
  [{ photo: null }, { canBeSaved: true, needsCorrection: false }],
  [{ mobile: '12' }, { canBeSaved: false, needsCorrection: true }],
  [{ email: 'still.checked@club.example' }, { canBeSaved: true, needsCorrection: false }],
  [
    { email: 'still.checked@club.example', firstName: '' },
    { canBeSaved: false, needsCorrection: true },
  ],
])('judges the edits %o', (edits, expected) => {
  const { form } = setUp();
  form.edit(edits);
  expect({ canBeSaved: form.canBeSaved, needsCorrection: form.needsCorrection }).toEqual(expected);
});

it('takes the stored number of any country, and only a known form of another one', () => {
  const { form } = setUp({ ...maya, mobile: '+45 20 12 34 56' });
  form.edit({ city: 'Oslo' });
  expect(form.canBeSaved).toBe(true);
  form.edit({ mobile: '+45 20 12 34 5' });
  expect(form.needsCorrection).toBe(true);
});

it('neither saves nor objects without a profile, and checks the address again when one comes', () => {
  const { form, validateEmail } = setUp({});
  form.edit({ email: 'new@club.example' });
  expect([form.canBeSaved, form.needsCorrection]).toEqual([false, false]);

  form.show(new UserProfile(maya));
  expect(validateEmail).toHaveBeenLastCalledWith(expect.objectContaining({ personId: 7 }));
});

it('begins anew with only the edits that are handed to it', () => {
  const { form } = setUp();
  form.edit({ firstName: '' });
  form.restart({ city: 'Oslo' });
  expect(form.canBeSaved).toBe(true);
  expect(form.toPerson()).toMatchObject({ ...maya, id: '7', city: 'Oslo' });
});
