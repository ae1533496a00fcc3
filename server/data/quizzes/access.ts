import { AccessFlag, PermissionSection as Section } from '../../../src/core/enums/access';
import { QuizStatus } from '../../../src/quizzes/data/quizzes.enums';
import { allow, found } from '../../refusal';
import { peopleOf } from '../library/sharing';
import type { Person } from '../people';
import { can } from '../rights';
import { groupsOf, memberIdsOf, personById, type World } from '../world';
import { fileIdsIn } from './questions';
import { quizById, statusOf, type Quiz } from './quizzes';

const { QuizModule, QuizViewAssignedOnlySection, QuizViewProgressSection } = Section;

/** Whether the person may open any quiz of the team. */
export const mayOpenQuizzes = (world: World, person: Person, programId: number | null) =>
  [QuizModule, QuizViewAssignedOnlySection].some(section => can(world, person, programId, section));

/** Staff see which options are right. */
export const isStaff = (world: World, person: Person, { programId }: Quiz) =>
  [QuizModule, QuizViewProgressSection].some(section => can(world, person, programId, section));

/** Tells which of the team's quizzes the person is to answer. */
export function assignedTo(world: World, person: Person, programId: number | null) {
  const isAllowed = programId !== null && mayOpenQuizzes(world, person, programId);
  const groups = isAllowed ? groupsOf(world, programId).filter(({ personIds }) => personIds.includes(person.id)) : [];
  const ownGroupIds = groups.map(({ id }) => id);
  return ({ assigned: { personIds, groupIds } }: Quiz) =>
    isAllowed && (personIds.includes(person.id) || groupIds.some(id => ownGroupIds.includes(id)));
}

export const isAssigned = (world: World, person: Person, quiz: Quiz) => assignedTo(world, person, quiz.programId)(quiz);

export function participantIdsOf(world: World, { programId, assigned }: Quiz) {
  const ids = new Set(peopleOf(world, programId, assigned));
  return memberIdsOf(world, programId).filter(
    id => ids.has(id) && mayOpenQuizzes(world, personById(world, id)!, programId),
  );
}

export const existingQuiz = (world: World, id: number) => found(quizById(world, id), 'This quiz no longer exists.');

export function quizOfOpenTeam(world: World, person: Person, id: number) {
  const quiz = existingQuiz(world, id);
  allow(quiz.programId === person.currentProgramId, 'This quiz belongs to another team.');
  return quiz;
}

/** The same, if the person's role allows it. */
export function quizFor(world: World, person: Person, id: number, section = QuizModule, flag = AccessFlag.View) {
  const quiz = quizOfOpenTeam(world, person, id);
  allow(can(world, person, quiz.programId, section, flag));
  return quiz;
}

/** Whether they may answer it, or could until it ended. */
export const isOpenTo = (world: World, person: Person, quiz: Quiz) =>
  [QuizStatus.Active, QuizStatus.Completed].includes(statusOf(quiz)) && isAssigned(world, person, quiz);

/** Whoever may open a quiz may see the files that it names, also those from its author's own library. */
export const isShownInQuiz = (world: World, person: Person, fileId: number) =>
  world.quizzes.some(
    quiz => fileIdsIn(quiz).includes(fileId) && (isStaff(world, person, quiz) || isOpenTo(world, person, quiz)),
  );
