import { FormArray, FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import { ProgramFeaturesModel } from './program-features-model';
import { ExternalLink } from '~/core/models/external-link';
import { fillUntouched } from '~/shared/fields/fill-untouched';
import { FormValidators } from '~/shared/validators/form-validators';

export type FeaturesForm = ReturnType<typeof createFeaturesForm>;
export type LinkGroup = ReturnType<typeof createLinkGroup>;

export function createFeaturesForm(features: ProgramFeaturesModel, links: ExternalLink[]) {
  return new FormGroup({
    names: new FormGroup({
      dashboard: textControl(features.dashboardLabel, true),
      calendar: textControl(features.calendarLabel, features.calendarEnabled),
      roster: textControl(features.rosterLabel, features.rosterEnabled),
      depth: textControl(features.positionsBoardLabel, features.positionsBoardEnabled),
      quiz: textControl(features.quizLabel, features.quizEnabled),
    }),
    enables: new FormGroup({
      chat: switchControl(features.chatEnabled),
      calendar: switchControl(features.calendarEnabled),
      roster: switchControl(features.rosterEnabled),
      depth: switchControl(features.positionsBoardEnabled),
      quiz: switchControl(features.quizEnabled),
    }),
    externalLinks: new FormArray(links.map(createLinkGroup)),
  });
}

/** Lays over it what others have saved meanwhile. */
export function followFeatures(form: FeaturesForm, features: ProgramFeaturesModel, links: ExternalLink[]) {
  fillUntouched(form, createFeaturesForm(features, links).getRawValue());
  const { names, enables, externalLinks } = form.controls;
  for (const name of ['calendar', 'roster', 'depth', 'quiz'] as const) {
    allowTyping(enables.controls[name].value, names.controls[name]);
  }
  for (const { controls: link } of externalLinks.controls) allowTyping(link.enabled.value, link.label, link.url);
}

/** What is switched off keeps its name. */
export function featuresOf(form: FeaturesForm) {
  const { names, enables } = form.getRawValue();
  return new ProgramFeaturesModel({
    chatEnabled: enables.chat,
    dashboardEnabled: true,
    calendarEnabled: enables.calendar,
    rosterEnabled: enables.roster,
    positionsBoardEnabled: enables.depth,
    quizEnabled: enables.quiz,
    chatLabel: null,
    dashboardLabel: names.dashboard || null,
    calendarLabel: names.calendar || null,
    rosterLabel: names.roster || null,
    positionsBoardLabel: names.depth || null,
    quizLabel: names.quiz || null,
  });
}

/** The rows are laid over the latest list, which may have ids that the form's had not, or be shorter. */
export function linksOf(form: FeaturesForm, links: ExternalLink[]) {
  return form.getRawValue().externalLinks.map(
    ({ label, url, enabled }, position) =>
      new ExternalLink({
        ...(links[position] ?? { indexNumber: position }),
        label: label ?? '',
        source: url ?? '',
        isEnabled: enabled,
      }),
  );
}

/** What is switched off can't be typed into. */
export function allowTyping(isOn: boolean, ...texts: FormControl<string | null>[]) {
  for (const text of texts) {
    if (isOn && text.disabled) text.enable();
    if (!isOn && text.enabled) text.disable();
  }
}

function createLinkGroup(link: ExternalLink) {
  return new FormGroup({
    label: textControl(link.label, link.isEnabled),
    url: textControl(link.source, link.isEnabled, [Validators.required, FormValidators.urlValidator()]),
    enabled: switchControl(link.isEnabled),
  });
}

function textControl(
  text: string | null | undefined,
  isEnabled: boolean,
  rules: ValidatorFn[] = [FormValidators.noWhitespaceValidator],
) {
  return new FormControl({ value: text ?? null, disabled: !isEnabled }, rules);
}

function switchControl(isOn: boolean) {
  return new FormControl(!!isOn, { nonNullable: true });
}
