import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'zel-quiz-admin-view', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizAdminViewComponent {}
