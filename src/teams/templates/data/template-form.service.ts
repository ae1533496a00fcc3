import { Injectable, inject } from '@angular/core';
import { NonNullableFormBuilder } from '@angular/forms';
import type { Template } from '~/teams/data/template';

export type TemplateForm = ReturnType<TemplateFormService['createTemplateForm']>;

@Injectable({ providedIn: 'root' })
export class TemplateFormService {
  private readonly builder = inject(NonNullableFormBuilder);

  createTemplateForm(template: Template) {
    return this.builder.group({
      id: template.id,
      name: template.name,
      typeIcon: template.typeIcon,
      isActive: !template.id || template.isActive,
      dashboardLabel: template.dashboardLabel,
      quizLabel: template.quizLabel,
      quizEnabled: template.quizEnabled,
      chatLabel: template.chatLabel,
      chatEnabled: template.chatEnabled,
      calendarLabel: template.calendarLabel,
      calendarEnabled: template.calendarEnabled,
      rosterLabel: template.rosterLabel,
      rosterEnabled: template.rosterEnabled,
      positionsBoardLabel: template.positionsBoardLabel,
      positionsBoardEnabled: template.positionsBoardEnabled,
      contentCreatorLabel: template.contentCreatorLabel,
      contentCreatorEnabled: template.contentCreatorEnabled,
    });
  }
}
