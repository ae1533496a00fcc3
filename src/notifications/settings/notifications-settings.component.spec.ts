import { TestBed } from '@angular/core/testing';
import { NotificationsSettingsComponent } from './notifications-settings.component';
import { NotificationState } from '../notification.state';
import { ProgramFeatures } from '~/core/models/program-features';
import { LoadProgramsAccess } from '~/core/session/current-user.actions';
import { TeamsState } from '~/core/session/teams.state';
import { HubState } from '~/hub/hub.state';
import { setUpSignedInUser } from '~/testing/signed-in-user';

it.each([
  ['all notifications', 0],
  ['a single kind', 1],
])(
  'a notification switch returns to its position even if the save fails before the next frame (%s)',
  async (_, index) => {
    const { answerRequest, patchStore, store } = setUpSignedInUser([NotificationState, HubState, TeamsState]);
    patchStore({ teamsState: { teams: [{ id: 1, ownerId: 1 }] } });
    store.dispatch(new LoadProgramsAccess());
    answerRequest('Authorization/GetProgramsAccess', []);
    const fixture = TestBed.createComponent(NotificationsSettingsComponent);
    await fixture.whenStable();
    answerRequest('PersonNotificationSettings/GetList', []);
    answerRequest('Features/GetByProgramId/1', new ProgramFeatures({ programId: 1 }));
    await fixture.whenStable();

    const control = fixture.nativeElement.querySelectorAll('[role=switch]')[index];
    expect(control.ariaChecked).toBe('true');
    control.click();
    answerRequest('Notification/SaveNotificationSettings', {}, 500);
    await fixture.whenStable();
    expect(control.ariaChecked).toBe('true');
  },
);
