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
  /** @ours */
  nameAr?: string;
}

/** What people are told of an office that they can start from. */
export interface TemplateOffer {
  name: string;
  nameAr?: string;
  description: string;
  descriptionAr?: string;
  preview?: string;
  /** A smaller picture. */
  previewCard?: string;
  recommendedTeamSize?: string;
  capacity: number;
  rooms: number;
  floors: number;
}

export interface WorldTemplate extends TemplateOffer {
  id: string;
}

export interface WorldTemplatesAnswer {
  templates: WorldTemplate[];
  worlds: { used: number };
  canCreate: boolean;
}
