import { ChangeDetectionStrategy, Component, inject, linkedSignal } from '@angular/core';
import { Store, select } from '@ngxs/store';
import { ManagementSelectionComponent } from './management-selection.component';
import { ComingLaterModule } from '~/frame/coming-later/coming-later.module';
import { ManageProcessStep } from '~/teams/data/manage-process-step';
import { SetStep } from '~/teams/data/manage-process.actions';
import { ManageProcessState } from '~/teams/data/manage-process.state';

/** The screens for joining or creating a team, one after the other. */
@Component({
  selector: 'team-management',
  imports: [ComingLaterModule, ManagementSelectionComponent],
  template: `
    @switch (shownStep()) {
      @case (Step.Select) {
        <management-selection />
      }
      @case (Step.Join) {
        <zel-coming-later title="TEAMS_MANAGEMENT.JOIN_TEAM.TITLE" />
      }
      @case (Step.Create) {
        <zel-coming-later title="TEAMS_MANAGEMENT.CREATE_TEAM.TITLE" />
      }
    }
  `,
  styles: `
    :host {
      display: block;
      min-height: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TeamManagementComponent {
  private readonly currentStep = select(ManageProcessState.currentStep);

  protected readonly Step = ManageProcessStep;
  /** The last screen stays until its host goes on. */
  protected readonly shownStep = linkedSignal<ManageProcessStep, ManageProcessStep>({
    source: this.currentStep,
    computation: (step, previous) =>
      step === ManageProcessStep.Complete ? (previous?.value ?? ManageProcessStep.Select) : step,
  });

  constructor() {
    inject(Store).dispatch(new SetStep(ManageProcessStep.Select));
  }
}
