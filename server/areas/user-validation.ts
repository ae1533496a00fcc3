import { personByEmail } from '../data/people';
import { membershipOf } from '../data/world';
import { flag, optional, read, text, whole } from '../input';
import { withoutSession, type Area } from '../service';

/** Forms ask while somebody types, also before the sign-in. */
export const userValidation: Area = (api, { world }) => {
  api.post('/UserValidation/ValidateEmail', withoutSession, ({ body }) => {
    const fields = { email: text, personId: optional(whole), ignorePersonsWithoutRegistration: optional(flag) };
    const { email, personId, ignorePersonsWithoutRegistration: needsAccount } = read(body, fields);
    const owner = personByEmail(world, email);
    return { isEmailExists: !!owner && owner.id !== personId && (owner.hasAccount || !needsAccount) };
  });

  api.post('/UserValidation/ValidateEmailInProgram', withoutSession, ({ body }) => {
    const { email, programId } = read(body, { email: text, programId: whole });
    const owner = personByEmail(world, email);
    return { isAlreadyInProgram: !!owner && !!membershipOf(world, owner.id, programId) };
  });

  api.get<{ Querystring: { userName?: string } }>('/UserValidation/CheckUsername/', withoutSession, ({ query }) =>
    world.people.some(({ userName }) => userName === query.userName?.toLowerCase()),
  );
};
