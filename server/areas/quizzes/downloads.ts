import { PermissionSection as Section } from '../../../src/core/enums/access';
import { QuizDownloadResultsType } from '../../../src/quizzes/data/quizzes.enums';
import { fullNameOf } from '../../data/people';
import { existingQuiz, isAssigned, participantIdsOf, quizFor } from '../../data/quizzes/access';
import { attemptsOf } from '../../data/quizzes/attempts';
import { canShowResponses } from '../../data/quizzes/quiz-records';
import { personById } from '../../data/world';
import { sendCsv, sendPdf } from '../../documents';
import { oneOf, optional, read, whole } from '../../input';
import { found } from '../../refusal';
import type { Area } from '../../service';
import { toAttemptTable, toResultTable } from './result-tables';

export const downloads: Area = (api, { world }) => {
  /** A PDF holds one attempt; a sheet the same, or those of everybody. */
  api.post('/Quiz/Download', ({ person, body }, reply) => {
    const { quizId, personId, attempt, quizDownloadResultsType, timezoneOffset } = read(body, {
      quizId: whole,
      personId: optional(whole),
      attempt: whole,
      quizDownloadResultsType: oneOf<QuizDownloadResultsType>(QuizDownloadResultsType),
      timezoneOffset: optional(whole),
    });
    const quiz = existingQuiz(world, quizId);
    const isOwn = personId === person.id && isAssigned(world, person, quiz) && canShowResponses(quiz, person.id);
    if (!isOwn) quizFor(world, person, quizId, Section.QuizViewProgressSection);

    const toParticipant = (id: number) => ({
      name: fullNameOf(personById(world, id)!),
      attempts: attemptsOf(quiz, id).filter(({ number }) => !personId || number === attempt),
    });
    if (quizDownloadResultsType === QuizDownloadResultsType.Csv) {
      const ids = personId ? [personId] : participantIdsOf(world, quiz);
      return sendCsv(reply, toResultTable(quiz, ids.map(toParticipant)));
    }
    const { name, attempts } = toParticipant(found(personId, 'Whose results?'));
    return sendPdf(
      reply,
      toAttemptTable(quiz, name, found(attempts[0], 'There is no such attempt.'), timezoneOffset ?? 0),
    );
  });
};
