import { QuizStatus } from '../../../src/quizzes/data/quizzes.enums';
import { participantIdsOf } from '../../data/quizzes/access';
import { statusOf } from '../../data/quizzes/quizzes';
import { memberIdsOf, personById } from '../../data/world';
import type { Area } from '../../service';
import { askToAnswer } from './news';

/** Tells when a quiz opens and when it ends, be it by the clock or because somebody has moved its dates. */
export const opening: Area = (api, service) => {
  const { world, hub } = service;
  const clock = setInterval(() => {
    for (const quiz of world.quizzes) {
      const status = statusOf(quiz);
      const wasOpen = quiz.isOpen;
      quiz.isOpen = status === QuizStatus.Active;
      if (quiz.isOpen && !wasOpen) {
        askToAnswer(service, quiz, personById(world, quiz.ownerId)!, participantIdsOf(world, quiz));
      }
      if (wasOpen && status === QuizStatus.Completed) {
        hub.send(memberIdsOf(world, quiz.programId), 'QuizExpired', quiz.id);
      }
    }
  }, 500).unref();
  api.addHook('onClose', async () => clearInterval(clock));
};
