import type { Area } from '../../service';
import { groups } from './groups';
import { massUpload } from './mass-upload';
import { requests } from './requests';
import { roles } from './roles';
import { users } from './users';

export const admin: Area = (api, service) => {
  for (const addArea of [users, requests, massUpload, roles, groups]) addArea(api, service);
};
