import type { FastifyRequest } from 'fastify';
import { AccessFlag, PermissionSection } from '../../../src/core/enums/access';
import { answerJoinRequest } from '../../changes';
import { staffAt, teamFor } from '../../data/rights';
import { toJoinRequest } from '../../data/teams';
import { rolesOf } from '../../data/world';
import { read, whole } from '../../input';
import { found } from '../../refusal';
import type { Area } from '../../service';

const section = PermissionSection.TeamSettingsUsersSection;

export const requests: Area = (api, service) => {
  const { world, hub } = service;

  const waitingAt = (teamId: number) =>
    world.joinRequests.filter(({ programId, isProcessing }) => programId === teamId && !isProcessing);

  const answer = ({ person, body }: FastifyRequest, isApproved: boolean) => {
    const team = teamFor(world, person, section, AccessFlag.Edit);
    const { id, roleProgramId } = read(body, { id: whole, roleProgramId: whole });
    const request = found(
      waitingAt(team.id).find(request => request.id === id),
      'This request was withdrawn or answered.',
    );
    if (isApproved) {
      const role = rolesOf(world, team.id).find(role => role.id === roleProgramId);
      request.roleProgramId = found(role, 'This role no longer exists.').id;
    }
    answerJoinRequest(service, request, isApproved);
    const otherStaff = staffAt(world, team.id).filter(staffId => staffId !== person.id);
    hub.send(otherStaff, 'personDeleteRequestToJoin', { id });
    return toJoinRequest(world, request);
  };

  api.get('/JoinProgramRequestList/GetProgramRequests', ({ person }) =>
    waitingAt(teamFor(world, person, section).id).map(request => toJoinRequest(world, request)),
  );

  api.post('/JoinProgramRequest/Approve', request => answer(request, true));

  api.post('/JoinProgramRequest/Deny', request => answer(request, false));
};
