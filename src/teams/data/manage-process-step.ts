/** The screens on the way to a first, or a further, team. */
export enum ManageProcessStep {
  Complete = 0,
  Select = 1,
  Create = 2,
  Join = 3,
}
