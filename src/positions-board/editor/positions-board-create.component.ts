import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'positions-board-create', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class PositionsBoardCreateComponent {}
