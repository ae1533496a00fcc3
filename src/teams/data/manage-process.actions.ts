import type { ManageProcessStep } from './manage-process-step';

export class SetStep {
  static readonly type = '[ManageProcess] Set step';
  constructor(readonly payload: ManageProcessStep) {}
}
