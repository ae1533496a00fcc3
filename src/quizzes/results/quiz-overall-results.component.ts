import { ChangeDetectionStrategy, Component } from '@angular/core';

/** How everybody has done, as a table. */
@Component({ selector: 'quiz-overall-results', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class QuizOverallResultsComponent {}
