import { Injectable } from '@angular/core';
import { UnsavedChangesGuard } from '~/shared/page-bases/unsaved-changes.guard';

@Injectable()
export class TemplateUnsavedChangesGuard extends UnsavedChangesGuard {}
