export interface DeleteIdsRequest {
  ids: number[];
}
