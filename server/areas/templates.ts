import { toTemplateListItem } from '../data/templates';
import type { Area } from '../service';

export const templates: Area = (api, { world }) => {
  api.post('/TemplateList/Get', () => world.templates.map(toTemplateListItem));
};
