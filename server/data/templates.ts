import type { TemplateListItem } from '../../src/teams/data/template-list-item';
import type { Wire } from '../wire';
import type { Features } from './teams';

export interface Template {
  id: number;
  name: string;
  isDefault: boolean;
  /** Public: anybody may make a team from it. */
  isActive: boolean;
  /** Where its teams differ from the usual. */
  features: Partial<Features>;
}

export const createTemplates = (): Template[] => [
  { id: 1, name: 'Sports team', isDefault: true, isActive: true, features: {} },
  {
    id: 2,
    name: 'Holiday camp',
    isDefault: false,
    isActive: true,
    features: { positionsBoardEnabled: false, quizEnabled: false, calendarLabel: 'Timetable' },
  },
  { id: 3, name: 'Academy (draft)', isDefault: false, isActive: false, features: { rosterLabel: 'Students' } },
];

export const toTemplateListItem = ({ id, name, isDefault, isActive }: Template): Wire<TemplateListItem> => ({
  id,
  name,
  isDefault,
  isFaded: !isActive,
});
