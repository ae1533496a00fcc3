import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'quiz-admin-result', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizAdminResultComponent {}
