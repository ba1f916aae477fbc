export interface WorldRow {
  id: string;
  name: string;
  /** Present when the world has an address of its own. */
  slug?: string;
}

/** `Snapshot` is the world document: unknown to a reader until it has been validated. */
export interface PublishedWorld<Snapshot = unknown> {
  snapshot: Snapshot;
  version: number;
}

/** A place that the company's office uses and that a new version would remove. */
export interface OfficeConflict {
  kind: 'area' | 'desk' | 'ai_desk' | 'event' | 'entrance';
  id: string;
  label: string;
}

export interface OfficeCheckAnswer {
  conflicts: OfficeConflict[];
}

export interface PublishAnswer {
  version: number;
}

export interface RoomRow {
  id: string;
  name: string;
  nameAr: string;
}
