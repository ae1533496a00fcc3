export enum PositionsBoardRoute {
  Board = 'board',
  Create = 'create',
  Edit = 'edit',
  View = 'view',
}
