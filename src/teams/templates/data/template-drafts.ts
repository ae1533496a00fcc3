import type { DefaultFeaturesLabel } from '~/teams/data/default-features-label';
import { Template } from '~/teams/data/template';

const labels = [
  'calendarLabel',
  'chatLabel',
  'contentCreatorLabel',
  'dashboardLabel',
  'positionsBoardLabel',
  'quizLabel',
  'rosterLabel',
] as const;

/** A public one, with every feature but the content creator. */
export function newTemplate(name: string, defaults: DefaultFeaturesLabel | null) {
  const template = {
    id: 0,
    name: name || 'Template',
    isActive: true,
    calendarEnabled: true,
    chatEnabled: true,
    contentCreatorEnabled: false,
    dashboardEnabled: true,
    positionsBoardEnabled: true,
    quizEnabled: true,
    rosterEnabled: true,
  };
  return withDefaultLabels(template, defaults);
}

/** A feature that has been left without a label gets its usual one. */
export function withDefaultLabels(draft: Partial<Template>, defaults: DefaultFeaturesLabel | null) {
  const filled = labels.map(label => [label, draft[label] || defaults?.[label]]);
  return new Template({ ...draft, ...Object.fromEntries(filled) });
}
