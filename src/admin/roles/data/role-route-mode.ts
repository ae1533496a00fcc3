export enum RoleRouteMode {
  Create = 'create',
  View = 'view',
  Edit = 'edit',
}
