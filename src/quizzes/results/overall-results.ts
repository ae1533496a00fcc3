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
const scoreOf = ({ score }: Row) => score ?? 0;

/** Of those who have submitted. What still waits for a mark counts as 0; of equals the first is named. */
export function getOverallResults(completed: readonly Row[], assignedUsers: number): OverallResults {
  const [first = none] = completed;
  const low = completed.reduce((lowest, row) => (scoreOf(row) < scoreOf(lowest) ? row : lowest), first);
  const high = completed.reduce((highest, row) => (scoreOf(row) > scoreOf(highest) ? row : highest), first);
  const sum = completed.reduce((total, row) => total + scoreOf(row), 0);
  return {
    assignedUsers,
    completedUsers: completed.length,
    averageScore: completed.length ? sum / completed.length : 0,
    lowScore: scoreOf(low),
    lowScoreUser: low.name,
    highScore: scoreOf(high),
    highScoreUser: high.name,
  };
}
