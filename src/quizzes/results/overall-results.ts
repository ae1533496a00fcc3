import type { QuizIndividualResultListItem } from '../data/results/quiz-individual-result-list-item';

export interface OverallResults {
  assignedUsers: number;
  completedUsers: number;
  averageScore: number;
  lowScore: number;
  lowScoreUser: string;
  highScore: number;
  highScoreUser: string;
}

type Row = Pick<QuizIndividualResultListItem, 'name' | 'score'>;

const none = { score: 0, name: '' };
const getScoreOrZero = ({ score }: Row) => score ?? 0;

/** Summarises the scores of the participants who have submitted. A score that isn't known yet counts as 0. */
export function calculateOverallResults(completed: readonly Row[], assignedUsers: number): OverallResults {
  const [first = none] = completed;
  const low = completed.reduce((lowest, row) => (getScoreOrZero(row) < getScoreOrZero(lowest) ? row : lowest), first);
  const high = completed.reduce(
    (highest, row) => (getScoreOrZero(row) > getScoreOrZero(highest) ? row : highest),
    first,
  );
  const sum = completed.reduce((total, row) => total + getScoreOrZero(row), 0);
  return {
    assignedUsers,
    completedUsers: completed.length,
    averageScore: completed.length ? sum / completed.length : 0,
    lowScore: getScoreOrZero(low),
    lowScoreUser: low.name,
    highScore: getScoreOrZero(high),
    highScoreUser: high.name,
  };
}
