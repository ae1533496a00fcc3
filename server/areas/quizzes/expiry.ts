import { QuizStatus } from '../../../src/quizzes/data/quizzes.enums';
import { statusOf } from '../../data/quizzes/quizzes';
import { memberIdsOf } from '../../data/world';
import type { Area } from '../../service';

/** Tells a quiz's team when it ends, be it by the clock or because somebody has moved the end. */
export const expiry: Area = (api, { world, hub }) => {
  const withStatus = (status: QuizStatus) => world.quizzes.filter(quiz => statusOf(quiz) === status);
  let active = withStatus(QuizStatus.Active);

  const clock = setInterval(() => {
    for (const { id, programId } of withStatus(QuizStatus.Completed).filter(quiz => active.includes(quiz))) {
      hub.send(memberIdsOf(world, programId), 'QuizExpired', id);
    }
    active = withStatus(QuizStatus.Active);
  }, 500).unref();
  api.addHook('onClose', async () => clearInterval(clock));
};
