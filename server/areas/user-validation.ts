import { personByEmail } from '../data/people';
import { memberIdsOf } from '../data/world';
import { optional, read, text, whole } from '../input';
import { withoutSession, type Area } from '../service';

/** Forms ask while somebody types, also before the sign-in. */
export const userValidation: Area = (api, { world }) => {
  api.post('/UserValidation/ValidateEmail', withoutSession, ({ body }) => {
    const { email, personId } = read(body, { email: text, personId: optional(whole) });
    const owner = personByEmail(world, email);
    return { isEmailExists: !!owner && owner.id !== personId };
  });

  api.post('/UserValidation/ValidateEmailInProgram', withoutSession, ({ body }) => {
    const { email, programId } = read(body, { email: text, programId: whole });
    const owner = personByEmail(world, email);
    return { isAlreadyInProgram: !!owner && memberIdsOf(world, programId).includes(owner.id) };
  });

  api.get<{ Querystring: { userName?: string } }>('/UserValidation/CheckUsername/', withoutSession, ({ query }) =>
    world.people.some(({ userName }) => userName === query.userName?.toLowerCase()),
  );
};
