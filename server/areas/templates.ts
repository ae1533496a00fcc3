import type { Person } from '../data/people';
import { allowAdmin } from '../data/rights';
import { defaultLabels, nextTemplateRoleId, toTemplate, toTemplateListItem, type Template } from '../data/templates';
import { nextId } from '../data/world';
import { flag, idIn, optional, read, text, whole } from '../input';
import { found, refuse } from '../refusal';
import type { Area } from '../service';

export const templates: Area = (api, { world }) => {
  const templateFor = (person: Person, id: number) => {
    allowAdmin(person);
    return found(
      world.templates.find(template => template.id === id),
      'This template no longer exists.',
    );
  };

  const add = (body: unknown) => {
    const template = { ...readTemplate(body), id: nextId(world.templates), isDefault: false };
    world.templates.push(template);
    return template;
  };

  api.post('/TemplateList/Get', () => world.templates.map(toTemplateListItem));

  api.get('/Template/GetDefaultFeaturesLabel', ({ person }) => {
    allowAdmin(person);
    return defaultLabels;
  });

  api.get('/Template/Get/:id', ({ person, params }) => toTemplate(templateFor(person, idIn(params))));

  api.post('/Template/Create', ({ person, body }) => {
    allowAdmin(person);
    return toTemplate(add(body));
  });

  api.post('/Template/Duplicate', ({ person, body }) => {
    const source = templateFor(person, read(body, { id: whole }).id);
    const copy = add(body);
    if (copy.name === source.name) copy.name += ' (copy)';
    for (const role of world.templateRoles.filter(({ templateId }) => templateId === source.id)) {
      world.templateRoles.push({ ...structuredClone(role), id: nextTemplateRoleId(world), templateId: copy.id });
    }
    return toTemplate(copy);
  });

  api.put('/Template/Update', ({ person, body }) =>
    toTemplate(Object.assign(templateFor(person, read(body, { id: whole }).id), readTemplate(body))),
  );

  api.put('/Template/SetAsDefault/:id', ({ person, params }) => {
    const chosen = templateFor(person, idIn(params));
    const changed = world.templates.filter(template => template.isDefault || template === chosen);
    for (const template of changed) template.isDefault = template === chosen;
    return changed.map(toTemplate);
  });

  api.delete('/Template/Delete/:id', ({ person, params }) => {
    const { id, isDefault } = templateFor(person, idIn(params));
    if (isDefault) refuse(400, 'The default template can’t be deleted.');
    world.templates = world.templates.filter(template => template.id !== id);
    world.templateRoles = world.templateRoles.filter(({ templateId }) => templateId !== id);
  });
};

/** A usual label is kept as none, so that a team's members read it in their own language. */
function readTemplate(body: unknown): Omit<Template, 'id' | 'isDefault'> {
  const { name, typeIcon, isActive } = read(body, { name: text, typeIcon: optional(text), isActive: flag });
  if (!name) refuse(400, 'A template needs a name.');
  const features = (['calendar', 'chat', 'dashboard', 'positionsBoard', 'quiz', 'roster'] as const).flatMap(feature => {
    const [isOn, label] = [`${feature}Enabled`, `${feature}Label`] as const;
    const sent = read(body, { [isOn]: flag, [label]: optional(text) });
    return [
      [isOn, sent[isOn]],
      [label, sent[label] === defaultLabels[label] ? null : sent[label] || null],
    ];
  });
  return { name, typeIcon: typeIcon || null, isActive, features: Object.fromEntries(features) };
}
