import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BenchCaseComponent } from '../bench-case.component';
import { AvatarInnerComponent } from '~/core/avatar/avatar-inner.component';

@Component({
  imports: [AvatarInnerComponent, BenchCaseComponent],
  template: `
    <bench-case name="photo"><zel-avatar-inner initials="mo" [personId]="1" [photo]="photo" /></bench-case>
    <bench-case name="missing photo">
      <zel-avatar-inner initials="mo" photo="assets/missing.png" [personId]="1" />
    </bench-case>
    <bench-case name="initials"><zel-avatar-inner initials="mo" [personId]="2" /></bench-case>
    <bench-case name="light"><zel-avatar-inner initials="mo" [isLight]="true" [personId]="3" /></bench-case>
    <bench-case name="icon"><zel-avatar-inner icon="event" [personId]="null" /></bench-case>
    <bench-case name="square"><zel-avatar-inner [isCircle]="false" [personId]="null" [photo]="photo" /></bench-case>
    <bench-case name="small"><zel-avatar-inner initials="mo" [height]="24" [personId]="4" [width]="24" /></bench-case>
    <bench-case name="in the account menu">
      <zel-avatar-inner class="account-icon" initials="mo" [personId]="5" />
    </bench-case>
    <bench-case name="own"><zel-avatar-inner class="own" initials="mo" [personId]="6" /></bench-case>
    <bench-case name="large"><zel-avatar-inner initials="mo" large [personId]="7" /></bench-case>
    <bench-case name="large photo"><zel-avatar-inner large [personId]="7" [photo]="photo" /></bench-case>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AvatarBench {
  protected readonly photo = 'assets/team_management_back.jpg';
}
