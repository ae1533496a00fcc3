import { FormControl } from '@angular/forms';
import { firstValueFrom } from 'rxjs';
import { whenChecked } from './when-checked';

it('hears the end of a check that began without a word', async () => {
  const email = new FormControl('kim@harbour.example', { asyncValidators: () => Promise.resolve({ taken: true }) });
  email.updateValueAndValidity({ emitEvent: false });
  expect(await firstValueFrom(whenChecked(email))).toBe(false);
});
