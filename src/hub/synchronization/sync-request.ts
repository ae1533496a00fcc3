/** Tells the server how recent the page's records of one type are. The server replies with all later changes. */
export interface MobileIndexVersion {
  modelName: string;
  updateTime: number;
  indexNumber: number;
}

export interface SyncConfig {
  syncVersion: number;
  lastUpdateTime: number;
}

export interface SyncRequest {
  syncVersion: number;
  lastMessagesUpdateTime: number;
  mobileIndexVersions: MobileIndexVersion[];
  groupIds: number[];
}

interface Versioned {
  updateTime?: number;
  indexNumber?: number;
}

/**
 * Returns the largest `updateTime` and the largest `indexNumber` of the items. If no item has an update time, returns
 * `lastUpdateTime` as `updateTime`.
 */
export function getNewestTimeAndIndexNumber(
  modelName: string,
  items: Versioned[],
  lastUpdateTime: number,
): MobileIndexVersion {
  return {
    modelName,
    updateTime: findLargestNumber(items.map(item => item.updateTime)) || lastUpdateTime,
    indexNumber: findLargestNumber(items.map(item => item.indexNumber)),
  };
}

function findLargestNumber(numbers: (number | undefined)[]) {
  return numbers.reduce<number>((found, number = 0) => Math.max(found, number), 0);
}
