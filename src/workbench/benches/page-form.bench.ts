import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { BenchCaseComponent } from '../bench-case.component';
import { PageFormComponent } from '~/accounts/page-form/page-form.component';

@Component({
  imports: [BenchCaseComponent, MatButton, MatFormField, MatInput, MatLabel, PageFormComponent],
  template: `
    <bench-case name="a form">
      <page-form info="We send you a <b>link</b>." title="Forgot your password?">
        <form>
          <mat-form-field appearance="outline">
            <mat-label>Email</mat-label>
            <input matInput />
          </mat-form-field>
          <a class="primary-link" href="#/login">Sign in</a>
          <div class="spacer"></div>
          <div class="form-actions">
            <button matButton type="button">Cancel</button>
            <button matButton="filled" type="button">Send</button>
          </div>
        </form>
      </page-form>
    </bench-case>
    <bench-case name="with a way out">
      <page-form title="The invitation to North Harbour U17 has already been accepted" [showClose]="true" />
    </bench-case>
    <bench-case name="with the logo on top">
      <page-form title="Welcome" [isQvLogoShow]="false" [showClose]="true" [showLogo]="true" />
    </bench-case>
  `,
  styles: `
    page-form {
      height: 480px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageFormBench {}
