import type { Area } from '../../service';
import { cards } from './cards';
import { contacts } from './contacts';
import { organisationUsers } from './organisation-users';
import { roster } from './roster';
import { userPage } from './user-page';

export const people: Area = (api, service) => {
  for (const addArea of [cards, contacts, roster, userPage, organisationUsers]) addArea(api, service);
};
