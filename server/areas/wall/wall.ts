import type { Area } from '../../service';
import { column } from './column';
import { posts } from './posts';

export const wall: Area = (api, service) => {
  for (const addPart of [posts, column]) addPart(api, service);
};
