import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BaseAnswersEdit } from './base-answers-edit';

@Component({ selector: 'answers-list-edit', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class AnswersListEditComponent extends BaseAnswersEdit {}
