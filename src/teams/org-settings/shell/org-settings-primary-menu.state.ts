import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { OrgSettingsRoute } from '~/core/enums/routes';
import { PrimaryMenuGetPrimaryMenuItems as OrgSettingsGetMenuItems } from '~/core/menu/primary-menu.actions';
import { MenuItem } from '~/core/models/menu-item';

export interface OrgSettingsPrimaryMenuStateModel {
  items: MenuItem[];
}

const entries: [routerLink: OrgSettingsRoute, icon: string, label: string][] = [
  [OrgSettingsRoute.programs, 'lens', 'ADMINQV.MENU.PROGRAMS'],
  [OrgSettingsRoute.users, 'account_circle', 'ADMINQV.MENU.USERS'],
  [OrgSettingsRoute.configuration, 'phonelink_setup', 'CONFIGURATION.TITLE'],
  [OrgSettingsRoute.notifications, 'notification_important', 'ADMINQV.MENU.QV_NOTIFICATIONS'],
  [OrgSettingsRoute.timeZones, 'query_builder', 'ADMINQV.MENU.QV_TIMEZONES'],
  [OrgSettingsRoute.programTemplates, 'flip', 'ADMINQV.MENU.PROGRAM_TEMPLATES'],
];

@State<OrgSettingsPrimaryMenuStateModel>({ name: 'orgSettingsPrimaryMenu', defaults: { items: [] } })
@Injectable()
export class OrgSettingsPrimaryMenuState {
  private readonly translate = inject(TranslateService);

  @Selector()
  static items({ items }: OrgSettingsPrimaryMenuStateModel) {
    return items;
  }

  @Action(OrgSettingsGetMenuItems)
  createMenuItems({ patchState }: StateContext<OrgSettingsPrimaryMenuStateModel>) {
    const items = entries.map(
      ([routerLink, icon, label]) => new MenuItem({ routerLink, icon, label: this.translate.instant(label) }),
    );
    patchState({ items });
  }
}
