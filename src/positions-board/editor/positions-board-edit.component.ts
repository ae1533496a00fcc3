import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'positions-board-edit', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class PositionsBoardEditComponent {}
