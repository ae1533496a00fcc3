import type { Area } from '../../service';
import { answering } from './answering';
import { assignment } from './assignment';
import { downloads } from './downloads';
import { editing } from './editing';
import { lists } from './lists';
import { media } from './media';
import { opening } from './opening';
import { results } from './results';

export const quizzes: Area = (api, service) => {
  for (const addArea of [lists, editing, assignment, media, answering, results, downloads, opening])
    addArea(api, service);
};
