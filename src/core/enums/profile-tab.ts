export enum ProfileTab {
  Account = 0,
  Contacts = 1,
  Memberships = 2,
}
