import { setUpSessionSlices } from './session-slices';
import { CurrentUser } from '~/core/models/current-user';
import { ProgramInfo } from '~/core/models/program-info';

/** A session in which person 1 works in team 1, one of their teams 1 and 2. */
export function setUpSignedIn(...slicesAndProviders: Parameters<typeof setUpSessionSlices>) {
  const session = setUpSessionSlices(...slicesAndProviders);
  const { store } = session;
  /** Puts fields into slices, which keep their others. */
  const hold = (fields: Record<string, object>) => store.reset(overlay(store.snapshot(), fields));
  const workIn = (teamId: number) =>
    hold({
      authState: {
        currentUserState: { current: new CurrentUser({ id: 1, programIds: [1, 2], currentProgramId: teamId }) },
        currentTeamState: { current: new ProgramInfo({ id: teamId }), members: [] },
      },
    });
  workIn(1);
  /** Answers whoever asks before sending something. Saves that begin together ask once. */
  const agreeOnTeam = (currentProgramId = 1) =>
    session.http
      .match('/api/Authorization/GetCurrent')
      .forEach(question => question.flush({ id: 1, currentProgramId }));
  return { ...session, hold, workIn, agreeOnTeam };
}

export function overlay(state: Record<string, object>, fields: Record<string, object>) {
  const slices = Object.entries(fields).map(([name, values]) => [name, { ...state[name], ...values }]);
  return { ...state, ...Object.fromEntries(slices) };
}
