import { readFileSync, readdirSync } from 'node:fs';
import { join } from 'node:path';

/** Services and calls that write without `OpenTeam.sendTo`, by what keeps them out of another team. */
const others = {
  'concerns a person in all their teams, or their device': [
    'AuthorizationApiService',
    'CalendarApiService',
    'DeleteAccountApiService',
    'MobileAppSyncApiService',
    'NotificationApiService',
    'RealmSyncApiService',
    'RegistrationUserApiService',
    'ShellErrorsApiService',
    'UserProfileApiService',
  ],
  'concerns the organisation, or names its team': [
    'AdminConfigurationApiService',
    'AdminProgramApiService',
    'OrgUsersApiService',
    'PositionsBoardApiService.create',
    'ProgramInfoListApiService',
    'RoleTemplateApiService',
    'SystemNotificationApiService',
    'TemplateApiService',
    'TimeZoneApiService',
  ],
  'names what it changes: a record of the team that this window shows, or of none': [
    'CalendarEventApiService',
    'CallApiService',
    'ChatApiService',
    'ConversationApiService',
    'DashboardPostApiService.delete',
    'DashboardPostApiService.setFavorite',
    'DashboardPostApiService.update',
    'DashboardPostApiService.uploadFile',
    'DirectoryApiService.deleteWithItems',
    'DirectoryApiService.deleteWithoutItems',
    'DirectoryApiService.move',
    'DirectoryApiService.rename',
    'FileApiService.delete',
    'GroupApiService.deleteGroup',
    'GroupApiService.update',
    'GroupApiService.updateAssigned',
    'JoinProgramRequestApiService',
    'LibraryFileApiService.createTag',
    'LibraryFileApiService.deleteEntries',
    'LibraryFileApiService.deleteTag',
    'LibraryFileApiService.moveEntries',
    'LibraryFileApiService.rename',
    'LibraryFileSharingApiService',
    'MessageApiService',
    'PositionsBoardApiService.update',
    'PositionsBoardApiService.updateAssigned',
    'PositionsBoardListApiService.removeThumbnail',
    'PositionsBoardListApiService.updateThumbnail',
    'QuizAnswerApiService',
    'QuizApiService.update',
    'QuizAssignApiService',
    'QuizReviewApiService',
    'RelationApiService.changeGuard',
    'RelationApiService.create',
    'RelationApiService.delete',
    'RelationApiService.update',
    'RoleProgramApiService.deleteRole',
    'RoleProgramApiService.updateRole',
    'RoleProgramApiService.updateRoles',
  ],
  'is sent by somebody who asks first': [
    'AdminkelPersonApiService.update',
    'AdminkelPersonApiService.updateUserGroups',
    'AdminkelPersonListApiService.delete',
    'AdminkelPersonListApiService.invite',
    'CalendarEventApiService.create',
    'CalendarEventApiService.update',
    'CalendarEventApiService.updateOccurrence',
    'CalendarEventApiService.updateOccurrencesFromCurrent',
    'DashboardPostApiService.create',
    'ExternalLinksApiService.save',
    'FileApiService.upload',
    'GroupApiService.createGroup',
    'LibraryFileApiService.createFolder',
    'LibraryFileApiService.createFolders',
    'LibraryFileApiService.duplicateEntries',
    'MassUploadApiService.inviteMultiUsers',
    'PersonEditApiService.updatePerson',
    'PersonEditApiService.updatePersonNotes',
    'ProgramFeaturesApiService.update',
    'QuizApiService.create',
    'RoleProgramApiService.createRole',
    'RoleProgramApiService.duplicateRole',
  ],
};

it('has every writing call ask for the open team, or say why not', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file =>
    file.endsWith('-api.service.ts'),
  );
  const calls = files.flatMap(file => unaskedCalls(readFileSync(join('src', file), 'utf8')));
  const names = Object.values(others).flat();
  const nameOf = (call: string) => [call, call.split('.')[0]].find(name => names.includes(name)) ?? call;
  expect([...new Set(calls.map(nameOf))].sort()).toEqual(names.sort());
});

/** As `Service.method`. */
function unaskedCalls(source: string) {
  const [service] = source.match(/(?<=^export class )\w+/m) ?? [];
  const methods = [...source.matchAll(/^ {2}(?:\w+ )?(\w+)\(.*\{\n([^]*?)^ {2}\}/gm)];
  const isUnasked = (body: string) =>
    /\.http(Post|Put|Delete|InFlightPost)(File)?\b/.test(body) && !body.includes('sendTo(');
  return methods.filter(([, , body]) => isUnasked(body)).map(([, method]) => `${service}.${method}`);
}
