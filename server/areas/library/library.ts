import type { Area } from '../../service';
import { archives } from './archives';
import { editing } from './editing';
import { lists } from './lists';
import { sharing } from './sharing';
import { slides } from './slides';
import { tags } from './tags';
import { uploads } from './uploads';

export const library: Area = (api, service) => {
  for (const addArea of [lists, editing, uploads, archives, sharing, tags, slides]) addArea(api, service);
};
