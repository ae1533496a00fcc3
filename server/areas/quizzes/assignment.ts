import { PermissionSection as Section } from '../../../src/core/enums/access';
import type { Assign } from '../../../src/core/models/assign';
import type { Person } from '../../data/people';
import { participantIdsOf, quizFor } from '../../data/quizzes/access';
import type { Quiz } from '../../data/quizzes/quizzes';
import { idIn, list, read, whole } from '../../input';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { askToAnswer } from './news';

export const assignment: Area = (api, service) => {
  const { world } = service;
  const quizToAssign = (person: Person, id: number) => quizFor(world, person, id, Section.QuizAssignSection);

  api.get('/QuizAssign/:id', ({ person, params }) => toAssign(quizToAssign(person, idIn(params))));

  api.put('/QuizAssign', ({ person, body }) => {
    const { id, personIds, groupIds } = read(body, { id: whole, personIds: list(whole), groupIds: list(whole) });
    const quiz = quizToAssign(person, id);
    const former = participantIdsOf(world, quiz);
    quiz.assigned = { personIds, groupIds };
    const added = participantIdsOf(world, quiz).filter(participantId => !former.includes(participantId));
    if (quiz.isOpen) askToAnswer(service, quiz, person, added);
    return toAssign(quiz);
  });
};

const toAssign = ({ id, assigned }: Quiz): Wire<Assign> => ({ id, ...assigned });
