import { NgModule } from '@angular/core';
import { RouterModule, mapToCanActivate, mapToCanDeactivate, mapToResolve } from '@angular/router';
import { provideStates } from '@ngxs/store';
import { RoleTemplateApiService } from './data/role-template-api.service';
import { DefaultFeaturesLabelResolver, TemplateResolver } from './data/template.resolvers';
import { TemplatesManagementState } from './data/templates-management.state';
import { TemplatesPageComponent } from './list/templates-page.component';
import { TemplatePageComponent } from './page/template-page.component';
import { TemplateUnsavedChangesGuard } from './page/template-unsaved-changes.guard';
import { BaseRolesApiService } from '~/admin/roles/data/base-roles-api.service';
import { RolesResolver } from '~/admin/roles/data/roles.resolver';
import { SecondaryMenuModule } from '~/admin/roles/data/secondary-menu.module';
import { RolesModule } from '~/admin/roles/roles.module';
import { ImageUploaderModule } from '~/files/image-field/image-uploader.module';
import { PrimaryMenuItem } from '~/frame/data/primary-menu-item';
import { PrimaryMenuItemGuard } from '~/frame/guards/primary-menu-item.guard';
import { TemplatesResolver } from '~/teams/data/templates.resolver';

const access = {
  data: { primaryMenuItem: PrimaryMenuItem.ProgramTemplates },
  canActivate: mapToCanActivate([PrimaryMenuItemGuard]),
};

@NgModule({
  imports: [
    RouterModule.forChild([
      {
        path: '',
        component: TemplatesPageComponent,
        ...access,
        resolve: {
          templateResolver: mapToResolve(TemplatesResolver),
          featureLabelResolver: mapToResolve(DefaultFeaturesLabelResolver),
        },
        children: [
          {
            path: ':id',
            component: TemplatePageComponent,
            ...access,
            canDeactivate: mapToCanDeactivate([TemplateUnsavedChangesGuard]),
            resolve: { templateResolver: mapToResolve(TemplateResolver), rolesResolver: mapToResolve(RolesResolver) },
            loadChildren: () => import('~/admin/roles/roles-routing.module').then(m => m.RolesRoutingModule),
          },
        ],
      },
    ]),
    ImageUploaderModule,
    RolesModule.forRoot({ roleApiService: { provide: BaseRolesApiService, useExisting: RoleTemplateApiService } }),
    SecondaryMenuModule,
  ],
  providers: [provideStates([TemplatesManagementState]), TemplateUnsavedChangesGuard],
})
export class ProgramTemplatesModule {}
