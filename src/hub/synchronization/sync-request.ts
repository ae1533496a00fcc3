/** What the client has of one kind of data, so that the server can tell what is new. */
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

/** Without dated items the time of the newest data counts. */
export function indexVersion(modelName: string, items: Versioned[], lastUpdateTime: number): MobileIndexVersion {
  return {
    modelName,
    updateTime: largest(items.map(item => item.updateTime)) || lastUpdateTime,
    indexNumber: largest(items.map(item => item.indexNumber)),
  };
}

function largest(numbers: (number | undefined)[]) {
  return numbers.reduce<number>((found, number = 0) => Math.max(found, number), 0);
}
