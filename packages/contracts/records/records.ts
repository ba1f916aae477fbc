/** What the records of all kinds have. They are stored as the pages read them. */
export interface CompanyRecord {
  id: string;
  name: string;
  /** "archived" means the same in every kind. */
  status: string;
  version: number;
  created_at: string;
  updated_at: string;
}

/** Beside the fields above, each kind has its own. */
export type WholeRecord = CompanyRecord & Record<string, unknown>;

/** A record as search results and links name it. */
export interface RecordReference {
  id: string;
  name: string;
  entity_type: string;
}

export interface ActivityEvent {
  id: string;
  /** Dotted: "customer.created". */
  event_type: string;
  /** `to` holds the new status of a status change. */
  payload: { to?: string; subject?: string } | null;
  aggregate_name: string;
  actor_type: 'user' | 'system';
  actor_user_id: string | null;
  actor_name: string | null;
  timestamp: string;
}
